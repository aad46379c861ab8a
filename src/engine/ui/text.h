// A label. Its public fields may change at any time; only a real change costs anything.
#pragma once
#include "engine/drawable.h"
#include "engine/prefab.h"
#include "engine/text/text_layout.h"
#include "engine/ui/layout_element.h"

enum class TextVertical : uint8_t { Top, Middle, Bottom };
bool ParseField(const std::string& text, FontKind& value);
bool ParseField(const std::string& text, TextAlign& value);
bool ParseField(const std::string& text, TextVertical& value);

// What a named style sets; a label may change each of it.
struct TextLook {
  FontKind font = FontKind::Body;
  bool bold = false;
  float size = 24;
  Color color;
  float outline = 0;  // width in units
  Color outlineColor{0, 0, 0, 1};
  Vec2 shadow;  // offset in units
  Color shadowColor{0, 0, 0, 0.5f};
  bool operator==(const TextLook&) const = default;
};

class Texture;

class Text : public Drawable, public LayoutElement {
 public:
  std::string text;
  std::string key;  // of a translated text; shown when the label appears, and again when the language changes
  TextLook look;
  Color color;  // the look's colour at first; also fades the outline and what markup colours
  TextAlign align = TextAlign::Center;
  TextVertical vertical = TextVertical::Middle;
  bool rich = true;     // false: markup is shown as it stands
  bool wrap = true;     // at the node's width, if it has one
  int lines = 0;        // most lines; 0: any number
  float shrink = 0.6f;  // a text too large for its node is drawn smaller, down to this share
  float wrapWidth = 0;  // instead of the node's width

  // Shows the text of a key, in every language chosen from now on, until somebody puts another text in its place.
  void ShowKey(const std::string& newKey);

  void OnCreated() override;
  void OnShown() override;
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;
  Vec2 PreferredSize() override;
  void BindFields(FieldBinder& bind) override;

  // The letters as they stand, from the upper left corner of the text; that corner on the node.
  const TextLayout& Layout();
  Vec2 TextCorner();

  static void AddLook(const std::string& name, const TextLook& look);
  int LayoutCount() const { return layoutCount; }  // grows when the letters have moved

  // How keys become texts, and a count that grows when all of them have changed.
  static void SetTranslator(std::string (*translate)(const std::string& key));
  static void TranslationsChanged();

 protected:
  // The text with its markup as it is laid out.
  virtual const std::string& Output() { return text; }

 private:
  struct Letter {
    const Texture* texture;
    Rect uv, pixels;  // in window pixels from the text's corner
    uint16_t style;
    enum : uint8_t { Shadow, Outline, Fill } part;
  };
  struct Made {  // what the layout was made from
    std::string text;
    TextForm form;
    Vec2 room;
    bool rich = true;
    int region = 0;
    bool operator==(const Made&) const = default;
  };
  TextForm Form();
  Vec2 Room() const { return {wrapWidth > 0 ? wrapWidth : node->Size().x, node->Size().y}; }
  void Translate();
  void PutLetters(float pixelsPerUnit);
  void PutPart(decltype(Letter::part) part, float pixelsPerUnit, float outline, Vec2 offset);
  Color ColorOf(const Letter& letter) const;

  Made made;
  bool isMade = false;
  int layoutCount = 0;
  int translation = -1;
  std::string translated;
  TextLayout layout;
  TextLook lettersLook;
  std::vector<Letter> letters;
  float lettersScale = 0, lastScale = 0;  // window pixels per unit
  int lettersBegun = -1;
};
