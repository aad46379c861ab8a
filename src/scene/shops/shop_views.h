// What the shops tell their views. The interface brings the classes behind these.
#pragma once
#include "core/math/lvector.h"
#include "engine/node.h"

// A thing on sale, with its price.
class OfferView : public Component {
 public:
  uint32_t element = 0;  // that it brings, or strengthens in whoever carries it

  virtual void Show(const std::string& iconName, uint32_t price) = 0;
};

class RefillView : public Component {
 public:
  static constexpr LVector2 glass{-0.005_lf, 0.133_lf};  // from the machine's place, for its effects
  virtual void ShowRefill(uint32_t added) = 0;           // of the local hero's item
};

// The names that float over a shop's stands.
class ShopTitles {
 public:
  void Add(Node* view, const std::string& root, const std::string& textKey);
  bool IsEmpty() const { return titles.empty(); }
  void Show(bool isShown);
  void Destroy();

 private:
  std::vector<Handle<Node>> titles;
};
