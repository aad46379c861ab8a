// A label with links and small pictures in its text:
//   Visit <a href=shop>the snail</a> for <quad name=MainTexture/star size=30 width=1 />.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

struct HrefInfo {
  int startIndex = 0, endIndex = 0;  // its first and last corner; every character of the written text has four
  std::string name;
  std::vector<Rect> boxes;  // one a line, in the label's coordinates
};

class HrefText : public Text {
 public:
  std::function<void(const std::string& name)> onHrefClick;
  std::string click;  // the operation that a link's name is given to

  static inline const Sprite* (*funLoadSprite)(const std::string& name) = nullptr;

  // The text as it is laid out: links become blue and are remembered.
  virtual std::string GetOutputText(const std::string& written);
  const std::vector<HrefInfo>& Links() const { return m_HrefInfos; }
  void OnPointerClick(Vec2 local);

  void OnCreated() override;
  void LateUpdate() override;
  MORE_FIELDS(Text, click)

 protected:
  const std::string& Output() override;

 private:
  void UpdateQuadImage();
  void PlaceImages();
  void MeasureLinks();

  std::string m_OutputText, writtenText;
  std::vector<Handle<Image>> m_ImagesPool;
  std::vector<uint32_t> imageCharacters;
  std::vector<HrefInfo> m_HrefInfos;
  int layoutsSeen = -1;
};
