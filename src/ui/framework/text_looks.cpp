// The lettering of the whole game: every label names one of these styles.
#include "engine/ui/text.h"

namespace {
// Channels run from 0 to 1: the 0.227 red of ink is about 58 of 255.
constexpr Color ink{0.227f, 0.169f, 0.165f, 1}, cream{1, 0.957f, 0.8f, 1}, brown{0.478f, 0.353f, 0.227f, 1},
    darkWood{0.227f, 0.141f, 0.098f, 1}, darkWax{0.361f, 0.114f, 0.063f, 1}, faded{0.62f, 0.53f, 0.43f, 1};
// The alpha of 0.45 lets a good half of the background through, unlike the solid wood and wax
// colours.
constexpr Color softShadow{0.17f, 0.13f, 0.2f, 0.45f};

// Initialising this constant runs the lambda once, during static initialisation, so the styles are
// added without a call from elsewhere. The palette above is constexpr and therefore ready by then.
const bool areLooksKnown = [] {
  // On paper.
  Text::AddLook("heading", {.font = FontKind::Title, .size = 30, .color = ink});
  // Fields that are left out, here the font, weight, outline and shadow, keep the defaults of the
  // struct.
  Text::AddLook("body", {.size = 25, .color = ink});
  // Designated initialisers must keep the order in which the struct declares its fields: bold
  // before size, size before color, outline before shadow.
  Text::AddLook("strong", {.bold = true, .size = 25, .color = ink});
  Text::AddLook("small", {.size = 20, .color = brown});
  Text::AddLook("tab", {.font = FontKind::Title, .size = 25, .color = ink});
  // One size larger than body, but in a paler colour.
  Text::AddLook("hint", {.size = 26, .color = faded});
  Text::AddLook("warning", {.size = 23, .color = {0.72f, 0.2f, 0.1f, 1}});
  Text::AddLook("typed", {.size = 28, .color = ink});
  // The name of the game.
  Text::AddLook("name", {.font = FontKind::Title,
                         .size = 104,
                         .color = cream,
                         .outline = 9,
                         .outlineColor = {0.13f, 0.09f, 0.17f, 1},
                         .shadow = {0, -6},
                         .shadowColor = {0.13f, 0.09f, 0.17f, 1}});
  // On wood, wax and the world.
  Text::AddLook("plate",
                {.font = FontKind::Title, .size = 31, .color = cream, .shadow = {0, -2}, .shadowColor = darkWood});
  // Differs from plate in its size, 28 against 31, and in a shadow tinted for wax instead of wood.
  Text::AddLook("button",
                {.font = FontKind::Title, .size = 28, .color = cream, .shadow = {0, -2}, .shadowColor = darkWax});
  // Dark letters do without the shadow that the cream ones carry.
  Text::AddLook("buttonDark", {.font = FontKind::Title, .size = 28, .color = darkWood});
  Text::AddLook("light", {.size = 25, .color = cream, .shadow = {0, -2}, .shadowColor = softShadow});
  Text::AddLook("story",
                {.font = FontKind::Title, .size = 30, .color = cream, .shadow = {0, -2}, .shadowColor = softShadow});
  // Shares the shadow of light, so only the size and the reddish colour set it apart.
  Text::AddLook("refusal", {.size = 24, .color = {1, 0.62f, 0.55f, 1}, .shadow = {0, -2}, .shadowColor = softShadow});
  Text::AddLook("toast", {.font = FontKind::Title, .size = 30, .color = cream, .outline = 3, .outlineColor = darkWood});
  Text::AddLook("label", {.bold = true, .size = 22, .color = cream, .outline = 2.5f, .outlineColor = darkWood});
  // Matches label in weight, size and outline; only the letters are pure white instead of cream.
  Text::AddLook("count", {.bold = true, .size = 22, .color = {1, 1, 1, 1}, .outline = 2.5f, .outlineColor = darkWood});
  // Numbers that hits throw up.
  constexpr Color night{0.17f, 0.13f, 0.2f, 1};
  // Size ranks these numbers: 16 here, 17 for refused, 19 for heal, 20 for wound and 25 for
  // critical.
  Text::AddLook("hit",
                {.font = FontKind::Title, .size = 16, .color = {1, 1, 1, 1}, .outline = 2.5f, .outlineColor = night});
  Text::AddLook("wound", {.font = FontKind::Title,
                          .size = 20,
                          .color = {1, 0.96f, 0.93f, 1},
                          .outline = 3,
                          .outlineColor = {0.8f, 0.1f, 0.12f, 1}});
  // The outline grows with the letters: 2.5 at size 16, 3 at 20 and 3.5 at 25.
  Text::AddLook("critical", {.font = FontKind::Title,
                             .size = 25,
                             .color = {1, 0.8f, 0.25f, 1},
                             .outline = 3.5f,
                             .outlineColor = {0.48f, 0.12f, 0.07f, 1}});
  Text::AddLook(
      "refused",
      {.font = FontKind::Title, .size = 17, .color = {0.8f, 0.9f, 1, 1}, .outline = 2.5f, .outlineColor = night});
  Text::AddLook("heal", {.font = FontKind::Title,
                         .size = 19,
                         .color = {0.72f, 1, 0.5f, 1},
                         .outline = 3,
                         .outlineColor = {0.14f, 0.29f, 0.1f, 1}});
  // Over figures.
  Text::AddLook("tiny", {.bold = true, .size = 15, .color = cream, .outline = 2, .outlineColor = night});
  return true;
}();
}  // namespace
