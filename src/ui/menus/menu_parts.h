// The classes of the small parts that menus are built from; see Prefabs/GUI/Parts.
#pragma once
#include "engine/ui/toggle.h"
#include "ui/menus/menu.h"

// One of the player's balances. It runs to its new value, whoever changed it.
class BalanceCounter : public Component {
 public:
  void OnShown() override;
  void Update() override;
  FIELDS(currency, amount, icon)

 private:
  Currency currency = Currency::Diamond;
  Handle<Text> amount;
  Handle<Node> icon;
  uint32_t goal = 0;
  double shown = 0;
};

// What something takes, on a label: green on a dark tag if he has it, red on a light one if not.
class NeedAmount : public Component {
 public:
  void Show(const TextArgument& amount, bool isMet);
  void ShowDewdrops(uint32_t price) { Show(price, LocalData::Diamond() >= price); }
  FIELDS(tag, green, red)

 private:
  Handle<Image> tag;  // which it lies on
  std::string green = "#32d9bd", red = "#da2717";
};

// Its children are the places of stars, and the child of each is the lit star.
class StarRow : public Component {
 public:
  void Show(uint32_t lit);
  Node* Star(uint32_t index) const { return node->Child(int(index)); }
};

// The elements of a spell or a weapon; its children are their images.
class ElementRow : public Component {
 public:
  void Show(const std::vector<uint32_t>& elements);
  void Show(std::string_view command) { Show(Menu::NumbersOf(command)); }  // "1,2,3"
  FIELDS(small)

 private:
  bool small = false;  // the plain signs in place of the flask tops
};

// Its children are tabs; each may have a page that is shown with it.
class Tabs : public ToggleGroup {
 public:
  std::function<void()> onOpen;  // after a tap on another tab, and after Open
  void OnCreated() override;
  void Open(size_t index);
  size_t Current() const { return current; }
  size_t Count() const { return size_t(node->ChildCount()); }
  FIELDS(pages)

 private:
  std::vector<Handle<Node>> pages;
  size_t current = 0;
};

// A tab for every hero that the player owns.
class HeroTabs : public Component {
 public:
  // Begins with the hero in play.
  void Show(const std::function<void(uint32_t actorId)>& choose);
  FIELDS(tabPrefab, tabGrid)

 private:
  Handle<Node> tabPrefab;
  Handle<Grid> tabGrid;
  std::vector<Handle<Toggle>> tabList;
};

// A page of explanations and the button that opens it.
class HelpPanel : public Component {
 public:
  // What the page says from now on, and the flag that notes that it was read.
  void SetPage(std::vector<const char*> lineKeys, std::optional<GameOldProto::Flag> readFlag = {});
  void OpenIfUnread();
  void OpenQA();
  void CloseQA();
  FIELDS(qaBtn, qaView, qaTxt)
  OPERATIONS(OpenQA, CloseQA)

 private:
  bool IsUnread() const;

  Handle<Node> qaBtn, qaView;
  std::vector<Handle<Text>> qaTxt;
  std::vector<const char*> keys;
  std::optional<GameOldProto::Flag> flag;
};
