/*
 * Edits one line of text, kept as single characters with a cursor and mirrored as UTF-8 in text.
 * At most one field has the focus, in a variable that all fields share. Each picture Update first
 * decides who has it, then takes typed text, then the editing keys, and then redraws. Edits end in
 * Changed, which tells listeners only when the text differs.
 */
#include "engine/ui/input_field.h"

#include <SDL.h>

#include "engine/device.h"
#include "engine/screen.h"
#include "engine/time.h"

COMPONENT(InputField, "input");

namespace {
Handle<InputField> focused;

// The device's keyboard leaves the field in sight, and input methods put their window beside it.
void WantKeyboard(bool wanted, const Node& field) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  if (!wanted) return SDL_StopTextInput();
  Rect rect = field.LocalRect();
  Vec2 corner = Screen::ToPixels().Apply(field.WorldPlace().Apply({rect.x, rect.y + rect.height}));
  float scale = Screen::PixelsPerUnit();
  // SDL counts y from the top down and these pixels count up, so the field's upper corner is taken
  // and flipped.
  SDL_Rect place{int(corner.x), int(Screen::Pixels().y - corner.y), int(rect.width * scale), int(rect.height * scale)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}
}  // namespace

void InputField::OnCreated() {
  node->takesHits = true;
  label->rich = false;
  // WidthBefore measures along a single line; a second one would make its widths wrong.
  label->wrap = false;
  label->shrink = 1;
  // Show slides the label from this place and not from its current one, so slides don't add up.
  labelStart = label->node->position.x;
  Show();
}

bool InputField::HasFocus() const { return focused == this; }

void InputField::Enter() {
  focused = this;
  cursor = characters.size();
  caretSince = Time::realNow;
  WantKeyboard(true, *node);
}

void InputField::Leave() {
  // Update calls this on fields without the focus too; they must not close the keyboard of the one
  // that has it.
  if (!HasFocus()) return;
  focused = nullptr;
  WantKeyboard(false, *node);
  Show();
}

void InputField::SetText(const std::string& newText) {
  characters.clear();
  cursor = 0;
  // Passes the same limits as typing, so the result can be shorter than what was given.
  Insert(newText);
  if (newText.empty()) Changed();
}

void InputField::Insert(const std::string& typed) {
  for (char32_t c : DecodeUtf8(typed)) {
    if (longest > 0 && int(characters.size()) >= longest) break;
    // Refused characters are skipped one by one: a pasted "a", line break, "b" becomes "ab".
    if (c < 0x20 || c == 0x7f || (digitsOnly && (c < U'0' || c > U'9')) || (accepts && !accepts(c))) continue;
    characters.insert(characters.begin() + long(cursor++), c);
  }
  Changed();
}

void InputField::Changed() {
  std::string now = EncodeUtf8(characters);
  bool isNew = now != text;
  text = now;
  caretSince = Time::realNow;
  Show();
  // The text is stored before anyone is told, so a callback that sets the same text again ends
  // here instead of looping.
  if (!isNew) return;
  change();
  if (onChange) onChange();
}

// Down in this picture, or held long enough to repeat.
bool InputField::Strikes(int scancode) {
  if (Input::KeyDown(Key(scancode))) {
    repeatAt = Time::realNow + 0.4;
    return true;
  }
  if (!Input::KeyHeld(Key(scancode)) || Time::realNow < repeatAt) return false;
  repeatAt = Time::realNow + 0.04;
  return true;
}

void InputField::Edit() {
  size_t before = cursor;
  if (Strikes(SDL_SCANCODE_LEFT) && cursor > 0) cursor--;
  if (Strikes(SDL_SCANCODE_RIGHT) && cursor < characters.size()) cursor++;
  if (Strikes(SDL_SCANCODE_HOME)) cursor = 0;
  if (Strikes(SDL_SCANCODE_END)) cursor = characters.size();
  if (Strikes(SDL_SCANCODE_BACKSPACE) && cursor > 0) characters.erase(--cursor, 1), Changed();
  if (Strikes(SDL_SCANCODE_DELETE) && cursor < characters.size()) characters.erase(cursor, 1), Changed();
  if (cursor != before) caretSince = Time::realNow;
  bool withControl = Input::KeyHeld(Key(SDL_SCANCODE_LCTRL)) || Input::KeyHeld(Key(SDL_SCANCODE_RCTRL));
  if (withControl && Input::KeyDown(Key(SDL_SCANCODE_V))) Insert(Device::CopiedText());
}

// By another window, such as the one that waits for an answer: that keeps keys from it like fingers.
bool InputField::IsCovered() const { return HitTest(node->WorldPlace().Apply(node->LocalRect().Center())) != node; }

bool InputField::IsPressedElsewhere() const {
  return std::ranges::any_of(Input::Touches(), [this](const Touch& touch) {
    return touch.phase == TouchPhase::Began &&
           !node->LocalRect().Contains(node->WorldPlace().Inverse().Apply(touch.position));
  });
}

void InputField::Update() {
  if (IsCovered() || (!isAlone && IsPressedElsewhere())) return Leave();
  // Takes the focus only when no field has it, never from another.
  if (isAlone && !focused) Enter();
  if (!HasFocus()) return;
  if (!Input::TypedText().empty()) Insert(Input::TypedText());
  Edit();
  Show();
  if (!Input::KeyDown(Key::Return)) return;
  // Comes before submit, so that submit can enter this field again and the focus stays.
  if (!isAlone) Leave();
  submit();
}

void InputField::OnPointerClick(const Touch& touch) {
  Enter();
  float x = label->node->WorldPlace().Inverse().Apply(touch.position).x - label->TextCorner().x;
  // The caret goes to the nearer side of a letter: one from 10 to 20 is passed once x is beyond
  // 15.
  cursor = 0;
  while (cursor < characters.size() && (WidthBefore(cursor) + WidthBefore(cursor + 1)) / 2 < x) cursor++;
}

float InputField::WidthBefore(size_t index) const {
  float width = 0;
  for (const PlacedLetter& letter : label->Layout().letters)
    if (letter.character < index) width = std::max(width, letter.at.x + letter.advance);
  return width;
}

void InputField::Show() {
  label->text = text;
  if (placeholder) placeholder->node->SetActive(label->text.empty());
  float place = WidthBefore(cursor);
  // A text longer than its field slides, so that the caret stays in sight.
  float room = label->node->Size().x;
  // With room 200 and the caret at 230 the label moves 30 to the left; without the focus it
  // returns to its start.
  if (room > 0) label->node->position.x = labelStart - (HasFocus() ? std::max(0.f, place - room) : 0);
  if (!caret) return;
  caret->SetActive(HasFocus() && std::fmod(float(Time::realNow - caretSince), 1.f) < 0.55f);
  Vec2 corner = label->TextCorner();
  // Worked out after the slide, so the caret moves along with the text.
  Vec2 at = label->node->WorldPlace().Apply({corner.x + place, 0});
  caret->SetWorldPosition({at.x, caret->WorldPosition().y, 0});
}
