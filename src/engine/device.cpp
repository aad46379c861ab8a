/*
 * Passes addresses, the clipboard and dates on to SDL and ICU; a failure to open or copy is logged
 * and goes no further.
 */
#include "engine/device.h"

#include <SDL.h>
#include <unicode/datefmt.h>
#include <unicode/gregocal.h>

#include "engine/log.h"

bool Device::OpenAddress(const std::string& url) {
  // Sets SDL's error itself, so that the one warning below serves a refused address and a failed
  // opening alike.
  if (!url.starts_with("https:") && !url.starts_with("mailto:")) SDL_SetError("it is neither a page nor a mail");
  else if (SDL_OpenURL(url.c_str()) == 0) return true;  // as one argument, past any shell
  LogWarning("cannot open " + url + ": " + SDL_GetError());
  return false;
}

std::string Device::ShortDate(const std::tm& date) {
  UErrorCode error = U_ZERO_ERROR;
  std::unique_ptr<icu::DateFormat> format(icu::DateFormat::createDateInstance(icu::DateFormat::kShort));
  // Only the year is shifted: std::tm counts it from 1900, while both sides count months from 0.
  icu::GregorianCalendar day(date.tm_year + 1900, date.tm_mon, date.tm_mday, error);
  icu::UnicodeString written;
  std::string text;
  return format ? format->format(day.getTime(error), written).toUTF8String(text) : text;
}

void Device::CopyText(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) LogWarning(std::string("cannot copy: ") + SDL_GetError());
}

std::string Device::CopiedText() {
  char* text = SDL_GetClipboardText();
  std::string copied = text ? text : "";
  // SDL allocated the text, so SDL has to free it.
  SDL_free(text);
  return copied;
}
