#include "engine/device.h"

#include <SDL.h>

#include "engine/log.h"

void Device::OpenAddress(const std::string& url) {
  if (SDL_OpenURL(url.c_str()) != 0) LogWarning("cannot open " + url + ": " + SDL_GetError());
}

void Device::CopyText(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) LogWarning(std::string("cannot copy: ") + SDL_GetError());
}

std::string Device::CopiedText() {
  char* text = SDL_GetClipboardText();
  std::string copied = text ? text : "";
  SDL_free(text);
  return copied;
}
