/*
 * Turns marked-up text into a label with links that can be tapped and pictures. When the text has
 * changed, Output has the links rewritten as coloured text first and then looks for picture tags
 * in the result, so both are counted in characters of the output. After a new layout, LateUpdate
 * uses these counts to place the pictures and to measure the links' boxes, and taps are tested
 * against those boxes.
 */
#include "ui/widgets/href_text.h"

#include <regex>

#include "engine/ui/pointer.h"

COMPONENT(HrefText);

namespace {
const std::regex& HrefRegex() {
  // The label is matched lazily, so that a link ends at its own closing tag and not at that of a
  // later one.
  static const std::regex pattern(R"(<a href=([^>\n\s]+)>([\s\S]*?)</a>)");
  return pattern;
}
const std::regex& ImageRegex() {
  static const std::regex pattern(R"(<quad name=([\s\S]+?) size=(\d*\.?\d+)%? width=(\d*\.?\d+)%? />)");
  return pattern;
}
// Characters and not bytes, because the laid out letters are numbered that way and a letter may
// take several bytes in UTF-8.
int Characters(const std::string& text) { return int(DecodeUtf8(text).size()); }

// Hands the taps on its node to the label.
class HrefTaps : public PointerHandler {
 public:
  void OnPointerClick(const Touch& touch) override {
    // Brings the touch into the label's own coordinates, in which the boxes are kept.
    node->Get<HrefText>()->OnPointerClick(node->WorldPlace().Inverse().Apply(touch.position));
  }
};
}  // namespace

void HrefText::OnCreated() {
  Text::OnCreated();
  node->takesHits = true;
  node->Add<HrefTaps>();
}

std::string HrefText::GetOutputText(const std::string& written) {
  constexpr const char* opening = "<color=blue>";
  std::string output;
  m_HrefInfos.clear();
  auto end = written.cbegin();
  for (std::sregex_iterator link(written.begin(), written.end(), HrefRegex()), none; link != none; ++link) {
    output.append(end, (*link)[0].first);
    output += opening;
    int start = Characters(output);
    // The opening colour tag counts too. For "Visit " and the link "the snail" the output before
    // the label has 6 + 12 = 18 characters, so with 9 in the label the corners run from 72 to 107.
    m_HrefInfos.push_back({start * 4, (start + Characters((*link)[2])) * 4 - 1, (*link)[1], {}});
    output += (*link)[2].str() + "</color>";
    end = (*link)[0].second;
  }
  return output.append(end, written.cend());
}

const std::string& HrefText::Output() {
  if (writtenText != text) UpdateQuadImage();
  return m_OutputText;
}

void HrefText::UpdateQuadImage() {
  writtenText = text;
  m_OutputText = GetOutputText(text);
  imageCharacters.clear();
  // Images destroyed in the meantime have to leave the pool, since it is used by index below.
  std::erase_if(m_ImagesPool, [](const Handle<Image>& image) { return !image; });
  if (m_ImagesPool.empty())
    for (Image* image : node->GetAll<Image>()) m_ImagesPool.push_back(image);
  for (std::sregex_iterator tag(m_OutputText.begin(), m_OutputText.end(), ImageRegex()), none; tag != none; ++tag) {
    size_t number = imageCharacters.size();
    // The match position is in bytes, so the text before the tag is counted again in characters.
    imageCharacters.push_back(uint32_t(Characters(m_OutputText.substr(0, size_t(tag->position())))));
    if (m_ImagesPool.size() <= number) m_ImagesPool.push_back(Node::Create("image", node)->Add<Image>());
    Image& image = *m_ImagesPool[number];
    std::string name = (*tag)[1];
    image.sprite = funLoadSprite ? funLoadSprite(name) : FindSprite(name);
    float size = std::stof((*tag)[2]);
    image.node->SetSize({size, size});
    image.isEnabled = true;
  }
  // Pictures left over are switched off and kept for a later text that needs more.
  for (size_t i = imageCharacters.size(); i < m_ImagesPool.size(); i++) m_ImagesPool[i]->isEnabled = false;
}

void HrefText::LateUpdate() {
  Layout();
  // Places and boxes stay valid until the layout count changes, so the work below is skipped in
  // other frames.
  if (std::exchange(layoutsSeen, LayoutCount()) == LayoutCount()) return;
  PlaceImages();
  MeasureLinks();
}

void HrefText::PlaceImages() {
  Vec2 corner = TextCorner();
  for (const PlacedLetter& letter : Layout().letters)
    for (size_t i = 0; i < imageCharacters.size(); i++) {
      // A picture sits at the first character of its tag, the one whose number was stored.
      if (letter.character != imageCharacters[i]) continue;
      constexpr float belowBaseLine = 0.14f;  // in the middle of the capitals beside it
      Node* image = m_ImagesPool[i]->node;
      Vec2 at = corner + letter.at + image->Size() * 0.5f;
      image->position = {at.x, at.y - letter.size * belowBaseLine, 0};
    }
}

void HrefText::MeasureLinks() {
  Vec2 corner = TextCorner();
  for (HrefInfo& link : m_HrefInfos) {
    link.boxes.clear();
    for (const PlacedLetter& letter : Layout().letters) {
      int vertex = int(letter.character) * 4;
      if (vertex < link.startIndex || vertex > link.endIndex) continue;
      // Reaches from 0.3 of the letter size below the base line to a full size above it.
      Rect box{corner.x + letter.at.x, corner.y + letter.at.y - letter.size * 0.3f, letter.advance, letter.size * 1.3f};
      // A drop of more than half a box means a new line: at size 20 the box is 26 high, so the
      // limit is 13. Letters on the same line widen the last box up to their right edge.
      const bool isOnNewLine = link.boxes.empty() || box.y < link.boxes.back().y - box.height / 2;
      if (isOnNewLine) link.boxes.push_back(box);
      else link.boxes.back().width = box.x + box.width - link.boxes.back().x;
    }
  }
}

void HrefText::OnPointerClick(Vec2 local) {
  for (const HrefInfo& link : m_HrefInfos)
    for (const Rect& box : link.boxes) {
      if (!box.Contains(local)) continue;
      // The name becomes the argument: with click set to "Open", a link to shop runs "Open(shop)".
      // The callback is called as well, and the first box that is hit ends the search.
      if (!click.empty()) Operation(node, click + "(" + link.name + ")")();
      if (onHrefClick) onHrefClick(link.name);
      return;
    }
}
