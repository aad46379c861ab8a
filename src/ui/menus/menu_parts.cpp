/*
 * Small parts for windows: a running balance, a price label, stars, elements, tabs and a help
 * page. The balance reads its own value in Update, while the others are handed their data by the
 * window through Show, Open or SetPage. Code moves the toggles of tabs silently, so that its own
 * change does not come back through onChange. Tabs::Open and HeroTabs::Show end by calling the
 * function that the window gave them, which must be set by then.
 */
#include "ui/menus/menu_parts.h"

#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "engine/animation/tween.h"
#include "engine/time.h"

COMPONENT(BalanceCounter);
COMPONENT(NeedAmount);
COMPONENT(StarRow);
COMPONENT(ElementRow);
COMPONENT(Tabs);
COMPONENT(HeroTabs);
COMPONENT(HelpPanel);

void BalanceCounter::OnShown() {
  // Both start at the present balance, so opening a window neither counts up from zero nor makes
  // the icon jump.
  shown = goal = Menu::ShownBalance(currency);
  Update();
}

void BalanceCounter::Update() {
  constexpr double shareOfTheWayASecond = 10;
  if (uint32_t balance = Menu::ShownBalance(currency); std::exchange(goal, balance) != balance) {
    icon->scale = {1.5f, 1.5f, 1};
    Tween::Scale(icon, {1, 1}, 0.35f);
  }
  // Goes a share of the rest: at 0.02 s a frame, 20% of it, so 0 to 100 reads 20, then 36. The cap
  // at 1 stops a long frame from overshooting; unscaled time keeps it running when game time is
  // slowed.
  shown += (goal - shown) * std::min(1.0, Time::unscaledDelta * shareOfTheWayASecond);
  amount->text = std::to_string(std::llround(shown));
}

void NeedAmount::Show(const TextArgument& amount, bool isMet) {
  node->Get<Text>()->text = Tinted(isMet ? green : red, amount);
  tag->sprite = FindSprite(isMet ? "MainTexture/tag_dark" : "MainTexture/tag_light");
}

void StarRow::Show(uint32_t lit) {
  node->SetActive(true);
  for (Node* place : node->Children()) place->Child(0)->SetActive(uint32_t(place->Index()) < lit);
}

void ElementRow::Show(const std::vector<uint32_t>& elements) {
  for (Node* place : node->Children()) {
    // Hidden first; ShowIcon shows it again if there is an element for it.
    place->SetActive(false);
    if (auto index = size_t(place->Index()); index < elements.size())
      Menu::ShowIcon(place->Get<Image>(),
                     (small ? "Icon_elemSmall_" : "Icon_Element_") + std::to_string(elements[index]),
                     small ? "MainTexture2" : "ItemIcon");
  }
  node->Get<Grid>()->ResetPosition();
}

void Tabs::OnCreated() {
  for (Node* tab : node->Children())
    tab->Get<Toggle>()->onChange = [this, tab](bool isOn) {
      // The tab that is left reports too, and must not open its own page.
      if (!isOn) return;
      Menu::Sound(Sounds::Press);
      Open(size_t(tab->Index()));
    };
}

void Tabs::Open(size_t index) {
  current = index;
  for (Node* tab : node->Children()) tab->Get<Toggle>()->SetOnSilently(size_t(tab->Index()) == index);
  for (size_t page = 0; page < pages.size(); page++) pages[page]->SetActive(page == index);
  onOpen();
}

void HeroTabs::Show(const std::function<void(uint32_t actorId)>& choose) {
  Menu::Fill(tabList, tabPrefab, Profile().actors(), [&](Toggle& tab, const auto& owned) {
    uint32_t actorId = owned.key();
    Menu::ShowFigure(tab.node->FindDeep("root"), owned.value().dressid());
    tab.SetOnSilently(actorId == Profile().actorid());
    tab.onChange = [choose, actorId](bool isOn) {
      if (isOn) choose(actorId);
    };
  });
  tabGrid->ResetPosition();
  // The silent choice above calls nobody, so the first hero is announced here.
  choose(Profile().actorid());
}

void HelpPanel::SetPage(std::vector<const char*> lineKeys, std::optional<GameOldProto::Flag> readFlag) {
  keys = std::move(lineKeys);
  flag = readFlag;
  node->SetActive(true);
  qaView->SetActive(false);
  qaBtn->SetActive(!keys.empty());
}

bool HelpPanel::IsUnread() const { return flag && !Contains(Profile().flags(), *flag); }

void HelpPanel::OpenIfUnread() {
  if (!IsUnread()) return;
  qaBtn->SetActive(false);
  OpenQA();
}

void HelpPanel::OpenQA() {
  Menu::FillFixed(qaTxt, keys, [](Text& line, const char* key) { line.ShowKey(key); });
  qaView->SetActive(true);
}

// The first time, a glitter shows where the page can be found again.
void HelpPanel::CloseQA() {
  qaView->SetActive(false);
  qaBtn->SetActive(true);
  // Without a flag, or once it is noted, closing ends here.
  if (!IsUnread()) return;
  NetSend::AddFlag(*flag);
  Menu::ShowEffect("UI_infoBtn", 2, qaBtn);
}
