// What stands at altars and markets: goods with their prices, the refill machine's display, the hopping shop boy.
#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/animation_name.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/tables/item_tables.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "engine/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "scene/shops/shop_views.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/digits.h"
#include "ui/widgets/grid.h"
#include "ui/world/camera_util.h"

namespace {
void ShowItemIcon(SpriteRenderer& icon, const std::string& name) {
  ResourceManager::Instance()->LoadIcon("ItemIcon", name, [&](const Sprite* sprite) {
    icon.sprite = sprite;
    icon.node->SetActive(true);
  });
}

// The grid is arranged again after the digits are set, since a price of another length takes up
// another width.
void ShowPrice(const std::vector<Handle<SpriteRenderer>>& costNum, Grid& costGrid, uint32_t price) {
  ShowDigits(costNum, price, "ItemIcon", "1xNumber_");
  costGrid.ResetPosition();
}

// The plainest offer: it shows a price and ignores the icon's name. PricedGood builds on it.
class PriceTag : public OfferView {
 public:
  void Show(const std::string&, uint32_t price) override { ShowPrice(costNum, *costGrid, price); }
  FIELDS(money, costGrid, costNum)

 private:
  Handle<SpriteRenderer> money;
  Handle<Grid> costGrid;
  std::vector<Handle<SpriteRenderer>> costNum;
};

// Puts the icon next to the price. Both the goods in the scene and their raised copies are driven
// through its Show.
class PricedGood : public PriceTag {
 public:
  void Show(const std::string& iconName, uint32_t price) override {
    ShowItemIcon(*icon, iconName);
    PriceTag::Show(iconName, price);
  }
  MORE_FIELDS(PriceTag, icon)

 private:
  Handle<SpriteRenderer> icon;
};

// Whoever may buy it stands in front of it, so it shows above him as well.
class SceneFuncAltarItemRender : public PricedGood {
 public:
  void Show(const std::string& iconName_, uint32_t price_) override {
    // Kept for the raised copy, which is made later, in LateUpdate, and has to show the same.
    iconName = iconName_, price = price_;
    PricedGood::Show(iconName, price);
  }
  // Runs the whole life of the raised copy: while the local hero may buy, the copy is made if
  // there is none and then moved; as soon as he may not, it is taken away. It stands at the x of
  // the good and a little above the head of the buyer, so it follows him up and down but not
  // sideways.
  void LateUpdate() override {
    constexpr float overBars = 0.13f;
    MarkGrowth(*node);
    Node* head = BuyersHead();
    if (!head) return Lower();
    if (!raised)
      ResourceManager::Instance()->LoadMapItem("Func/RaisedGood", [this](const Prefab* prefab) {
        // Without a prefab raised stays empty, and a later frame asks again.
        if (!prefab) return;
        // It has no parent, so it would outlive the good if OnDestroyed did not lower it.
        raised = prefab->Instantiate(nullptr);
        raised->Get<PricedGood>()->Show(iconName, price);
      });
    // Nothing can be placed until the callback has delivered the copy.
    if (!raised) return;
    MarkGrowth(*raised);
    raised->position = {node->WorldPosition().x, head->WorldPosition().y + overBars, 0};
  }
  void OnDestroyed() override { Lower(); }

 private:
  // Called in each frame in which nobody may buy, so it has to do nothing when there is no copy.
  void Lower() {
    if (raised) raised->Destroy();
  }
  // An arrow upwards on an element that he carries: it will grow. Others are new to him.
  void MarkGrowth(Node& good) const {
    // A good without a child of that name shows no arrow. The answer is asked anew in each frame,
    // because his elements may change while the good is on show.
    if (Node* arrow = good.Child("growth")) arrow->SetActive(ClientData::actorData->elements.Contains(element));
  }
  // The buyer is the local hero while his actionItem is the one whose view is this very node. Of
  // several goods close together, just the one he would act on is raised. Null means there is no
  // such buyer.
  Node* BuyersHead() const {
    Ptr<ActorPlayer> hero = ClientData::actorPlayer;
    bool mayBuy = hero && hero->view && hero->actorData->actionItem && hero->actorData->actionItem->view == node;
    return mayBuy ? hero->view->FindDeep("HeadPos") : nullptr;
  }

  std::string iconName;
  uint32_t price = 0;
  Handle<Node> raised;
};

// Adds nothing of its own: market goods rise and mark growth as those at altars do.
class SceneFuncBlackMarketItemRender : public SceneFuncAltarItemRender {};

// Hops now and then, and runs off when the peddler is attacked.
class SceneFuncBlackMarketSprite : public Component {
 public:
  void OnCreated() override { animator = node->Get<Animator>(); }
  void OnShown() override { events.Add(EventType::BlackMarketPickUp, {this, &SceneFuncBlackMarketSprite::Vanish}); }
  void OnHidden() override { events.Clear(); }
  void Update() override {
    // The time starts at 0, so the first hop comes at once; later ones follow after 2 to 4
    // seconds.
    if (Time::now <= jumpTime) return;
    jumpTime = Time::now + RandomFloat(2, 4);
    animator->Play(AnimationName::Jump);
  }

 private:
  void Vanish() {
    // Puts the next hop far beyond the half second he has left, or Jump could cut off the
    // Disappear animation.
    jumpTime = Time::now + 100;
    animator->Play(AnimationName::Disappear);
    node->DestroyAfter(0.5f);
  }

  Handle<Animator> animator;
  double jumpTime = 0;
  EventSubscriptions events;
};

// The charges that the item has, in front of those it would have after one more refill.
class SceneFuncBlackMarketChargeProgressRender : public Component {
 public:
  // Moves on from whatever is shown now. The old tween has to stop first, or both would write the
  // fill when charges change twice within 0.2 seconds.
  void ShowFull(float share) {
    Tween::Stop(fullBar);
    Tween::Value(fullBar, fullBar->fillAmount, share, 0.2f, [this](float now) { fullBar->fillAmount = now; });
  }
  // A refill may promise more than fits: 4 charges and 2 more of at most 5 make 1.2, which is
  // shown as 1.
  void ShowPre(float share) { preBar->fillAmount = std::min(share, 1.f); }
  void LateUpdate() override {
    if (target) node->SetWorldPosition(CameraUtil::WorldToScreenPoint(target->WorldPosition()));
  }
  FIELDS(preBar, fullBar, target)

 private:
  Handle<Image> preBar, fullBar;
  Handle<Node> target;
};

// Shows the local hero's item, the price of a refill and its bars while he is near.
class SceneFuncBlackMarketChargeRender : public RefillView {
 public:
  void OnCreated() override { ClearItem(); }
  void OnFirstFrame() override {
    // The bars are placed by screen points, so they belong under the UI and not at the machine in
    // the world. From here on they no longer go with this node, which is why OnDestroyed removes
    // them.
    chargeProgressRender->node->SetParent(UIRoot::Instance->scene, false);
    chargeProgressRender->node->scale = {3.3f, 3.3f, 1};
  }
  void OnShown() override {
    events.Add(EventType::ChangeChargeItem, {this, &SceneFuncBlackMarketChargeRender::AddItem});
  }
  void OnHidden() override { events.Clear(); }
  void OnDestroyed() override {
    // The UI scene may have gone first and taken the bars with it.
    if (chargeProgressRender) chargeProgressRender->node->Destroy();
  }

  void Update() override {
    constexpr float near = 0.6f;
    Node* hero = ClientData::actorPlayer ? (Node*)ClientData::actorPlayer->view : nullptr;
    if (!hero) return;
    bool isNear = Length((hero->WorldPosition() - node->WorldPosition()).XY()) < near;
    // Acts when he crosses the border, not in each frame he stands there. The exchange has to come
    // first, since AddItem reads showItem and would clear everything if it still held the old
    // value.
    if (std::exchange(showItem, isNear) != isNear) isNear ? AddItem() : ClearItem();
  }

  // The label shows what was added, but the bars are drawn from the hero's itemNum, so the new
  // charges must be in his data before this is called.
  void ShowRefill(uint32_t added) override {
    ShowAdd(added);
    kidAnimator->Play("Charge");
    machineAnimator->Play("Charge");
    ShowCharges(ItemUseCFG::items[ClientData::actorData->itemId]);
  }

  FIELDS(icon, money, costGrid, costNum, msgTxt, kidAnimator, machineAnimator, chargeProgressRender)

 private:
  // Also answers ChangeChargeItem, which may come while he is far away; showItem then keeps the
  // display empty. An item without an entry in ItemUseCFG has no refill price or charges to show,
  // so it clears the display as well.
  void AddItem() {
    uint32_t itemId = ClientData::actorData->itemId;
    if (!showItem || !ItemUseCFG::items.ContainsKey(itemId)) return ClearItem();
    Vec3 at = node->WorldPosition() + glass.ToVector3();
    SkillManager::ShowEffect(at.x, at.y, "itemFX_chargeItemSwitch", 2);
    ShowItemIcon(*icon, ItemCFG::items[itemId].ItemIcon);
    costGrid->node->SetActive(true);
    ShowPrice(costNum, *costGrid, ItemUseCFG::items[itemId].ChargePrice);
    ShowCharges(ItemUseCFG::items[itemId]);
  }

  void ClearItem() {
    for (Node* part : {icon->node, costGrid->node, chargeProgressRender->node}) part->SetActive(false);
  }

  void ShowCharges(const ItemUseVo& item) {
    // With 3 charges of 10 and 2 to a refill, the full bar goes to 0.3 and the one behind it to
    // 0.5.
    uint32_t charges = ClientData::actorData->itemNum;
    chargeProgressRender->node->SetActive(true);
    chargeProgressRender->ShowFull(float(charges) / float(item.MaxNum));
    chargeProgressRender->ShowPre(float(charges + item.ChargeNum) / float(item.MaxNum));
  }

  // The label rises from 0.2 to 0.35 above the machine in the first 0.4 seconds, rests there,
  // fades from 0.6 on and is destroyed at 0.8.
  void ShowAdd(uint32_t added) {
    constexpr float life = 0.8f, riseTime = 0.4f;
    Node* label = Prefab::Copy(msgTxt, UIRoot::Instance->scene);
    label->SetActive(true);
    label->Get<Text>()->text = "+" + std::to_string(added);
    // The place in the world is copied once, but turned into a screen point at each step, so the
    // label stays over the machine while the camera moves.
    auto rise = [label, from = node->WorldPosition()](float t) {
      float height = 0.2f + 0.15f * std::min(t * life / riseTime, 1.f);
      label->SetWorldPosition(CameraUtil::WorldToScreenPoint(from + Vec3{0, height, 0}));
    };
    // Places it before the tween's first step; until then it would stand where the copy was made.
    rise(0);
    // Must be linear: rise takes t * life for the seconds gone by.
    Tween::Run(label, life, rise).Ease(Easing::Linear);
    Tween::Scale(label, {1.4f, 1.4f}, 0.1f).Loops(2);
    Tween::Fade(label, 0, 0.2f).Delay(0.6f);
    label->DestroyAfter(life);
  }

  Handle<SpriteRenderer> icon, money;
  Handle<Grid> costGrid;
  std::vector<Handle<SpriteRenderer>> costNum;
  Handle<Node> msgTxt;
  Handle<Animator> kidAnimator, machineAnimator;
  Handle<SceneFuncBlackMarketChargeProgressRender> chargeProgressRender;
  bool showItem = false;
  EventSubscriptions events;
};

COMPONENT(PriceTag);
COMPONENT(PricedGood);
COMPONENT(SceneFuncAltarItemRender);
COMPONENT(SceneFuncBlackMarketItemRender);
COMPONENT(SceneFuncBlackMarketSprite);
COMPONENT(SceneFuncBlackMarketChargeProgressRender);
COMPONENT(SceneFuncBlackMarketChargeRender);
}  // namespace
