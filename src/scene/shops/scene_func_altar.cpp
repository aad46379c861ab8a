/*
 * Draws elements, lays them out on two stands and sells them for gold. An altar makes its offers
 * in SetItemData; a sale, through Use or SwapElement, takes the gold, reports back to the altar by
 * PickElement and kills the offer. Among several players the altar then fills the stand again
 * while its count of replacements lasts. The story altar gives its offers no altar to report to,
 * so its stands stay as they are after a sale. Handlers added in SetItemData are removed in
 * OnRemoved.
 */
#include "scene/shops/scene_func_altar.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "data/tables/home_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "skills/skill_math.h"

namespace {
constexpr uint32_t altarNpc = 2010;

// The first player's: the same on every phone.
const List<uint32_t>& CarriedElements() { return GameData::actorDatas[0]->elements; }

// 0 stands for no element, and OfferElement makes an empty stand of it.
uint32_t DrawElement(const List<uint32_t>& elements) { return elements.IsEmpty() ? 0 : AnyOf(elements); }

// With 2 and 5 excepted it draws from 1, 3, 4 and 6; with all six excepted it gives 0.
uint32_t DrawElementBut(const List<uint32_t>& excepted) {
  List<uint32_t> elements{1, 2, 3, 4, 5, 6};
  elements.RemoveAll([&](uint32_t element) { return excepted.Contains(element); });
  return DrawElement(elements);
}

// Element 0: an empty stand.
Ptr<SceneFuncAltarItem> OfferElement(const BaseObject& at, Ptr<SceneFuncAltar> altar, int index, uint32_t element) {
  Ptr<SceneFuncAltarItem> offer = Make<SceneFuncAltarItem>(at.mapRoom);
  offer->SetData(altar, index, element ? &ItemCFG::items[ElementItem(element)] : nullptr,
                 at.logicPosition + (index == 1 ? ShopOffer::leftStand : ShopOffer::rightStand));
  return offer;
}
}  // namespace

void SceneFuncAltarItem::SetData(Ptr<SceneFuncAltar> altar, int index_, Ptr<const ItemVo> itemVo_, LVector2 pos) {
  sceneFuncAltar = altar;
  index = index_;
  itemVo = itemVo_;
  SetPosition(pos);
  // An empty stand has no price: costMoney stays 0, and Use stops when it finds no itemVo.
  if (!itemVo) return Show("Func/FuncAltarItemRenderNone");
  const ItemUseVo& sale = ItemUseCFG::items[itemVo->Id];
  // RandPrice holds two numbers joined by an underscore, and at() throws if the second is lacking.
  // A Price of 100 with "0_20" adds a draw from Range(0, 21) to 100.
  auto surcharge = Split(sale.RandPrice, '_');
  costMoney = sale.Price + LRandom::Range(ToUInt(surcharge.at(0)), ToUInt(surcharge.at(1)) + 1);
  Show("Func/FuncAltarItemRender", "Icon_Element_" + std::to_string(itemVo->SubType), costMoney);
  if (view) view->Get<OfferView>()->element = itemVo->SubType;
}

void SceneFuncAltarItem::PickElement() {
  if (sceneFuncAltar) sceneFuncAltar->PickElement(index);
}

void SceneFuncAltar::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  // One replacement for each player beyond the first, shared by both stands: three players get
  // two.
  replaceCount = GameData::actorDatas.Count() - 1;
  EventSystem::AddEvent(EventType::ShowAltarTitle, {this, &SceneFuncAltar::OnShowAltarTitle});
  EventSystem::AddEvent(EventType::UpdateFreshAltar, {this, &SceneFuncAltar::OnUpdateFreshAltar});
  // Alone, the first stand is empty if he carries no element yet, and the second if he carries all
  // six. Among friends the second draw excepts the first, so the two stands always differ.
  uint32_t first = GameData::isMultPlayer ? DrawElementBut({}) : DrawElement(CarriedElements());
  uint32_t second = DrawElementBut(GameData::isMultPlayer ? List<uint32_t>{first} : CarriedElements());
  CreateItem(1, first);
  CreateItem(2, second);
}

void SceneFuncAltar::CreateItem(int index, uint32_t element) {
  (index == 1 ? sceneFuncAltarItem1 : sceneFuncAltarItem2) = OfferElement(*this, this, index, element);
}

void SceneFuncAltar::PickElement(int index) {
  if (!GameData::isMultPlayer || replaceCount <= 0) return;
  // Counted down before the delay, so that a second sale in the meantime can't use the same
  // replacement.
  replaceCount--;
  DelayDo(1, [this, index] {
    // The sold offer is still held in its field here, so its element is excepted along with the
    // neighbour's: after a sale from stands 2 and 5, the new one is 1, 3, 4 or 6.
    CreateItem(index, DrawElementBut({sceneFuncAltarItem1->itemVo->SubType, sceneFuncAltarItem2->itemVo->SubType}));
  });
}

void SceneFuncAltar::OnShowAltarTitle(const EventData& isInAltarRoom) {
  bool isShown = isInAltarRoom.data.Get<bool>();
  // The titles are made when first shown; later events only switch them on and off.
  if (isShown && titles.IsEmpty()) {
    titles.Add(view, "elementRoot1", Texts::Element);
    titles.Add(view, "elementRoot2", Texts::Element);
    titles.Add(view, "elementRoot3", Texts::Altar);
  }
  titles.Show(isShown);
}

void SceneFuncAltar::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (!canUse) return;
  const NpcVo& npc = NpcCFG::items[altarNpc];
  ProcessActionUtil::CheckAction(this, SceneEventType::NpcEvent, {npc.EventType, npc.EventValue}, {}, [&npc] {
    if (!npc.Bubble.empty()) EventSystem::DispatchEvent(EventType::ShowDialogue);
  });
}

void SceneFuncAltar::OnUpdateFreshAltar() {
  // Cleared along with the action, or the next UpdateLogic would ask for the action again.
  canUse = false;
  ProcessActionUtil::CancelAction(this);
  ShowChild("element3", false);
}

void SceneFuncAltar::OnRemoved() {
  ProcessActionUtil::CancelAction(this);
  EventSystem::RemoveEvent(EventType::ShowAltarTitle, {this, &SceneFuncAltar::OnShowAltarTitle});
  EventSystem::RemoveEvent(EventType::UpdateFreshAltar, {this, &SceneFuncAltar::OnUpdateFreshAltar});
  titles.Destroy();
}

void SceneFuncAltarStory::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  titles.Add(view, "elementRoot1", Texts::Element);
  titles.Add(view, "elementRoot2", Texts::Element);
  EventSystem::AddEvent(EventType::UpdateFreshAltar, {this, &SceneFuncAltarStory::OnUpdateFreshAltar});
  // Without an altar, PickElement does nothing and the sold element isn't replaced. This stand is
  // empty too if the first player already carries all six.
  sceneFuncAltarItem1 = OfferElement(*this, nullptr, 1, DrawElementBut(CarriedElements()));
  sceneFuncAltarItem2 = OfferElement(*this, nullptr, 2, 0);
}

void SceneFuncAltarStory::OnUpdateFreshAltar() {
  sceneFuncAltarItem1->Kill();
  sceneFuncAltarItem2->Kill();
  ShowChild("Effect", false);
  titles.Show(false);
}

void SceneFuncAltarStory::OnRemoved() {
  EventSystem::RemoveEvent(EventType::UpdateFreshAltar, {this, &SceneFuncAltarStory::OnUpdateFreshAltar});
  titles.Destroy();
}

uint32_t SceneFuncAltarItem::PriceFor(const ActorData& record) const {
  uint32_t price = costMoney;
  for (Ptr<const AccessoryVo> worn : record.accessorys)
    if (worn->Type == AccessroyType::AltarCostDiscount) price = Discounted(price, *worn);
  return price;
}

// Takes the gold and the offer, but leaves the hero's elements as they are; the result tells the
// caller how it went.
Swap SceneFuncAltarItem::SwapElement(ActorData& hero) {
  uint32_t price = PriceFor(hero);
  if (!ProcessActionUtil::CanPay(hero, price)) return Swap::TooDear;  // he has spent the gold since he was asked
  hero.ReduceGoldCoin(price);
  PickElement();
  Kill();
  return Swap::OldDrops;
}

void SceneFuncAltarItem::Use(ActorBase& hero) {
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::Press);
  if (!itemVo) return;
  ActorData& record = *hero.actorData;
  uint32_t price = PriceFor(record), element = itemVo->SubType;
  bool isCarried = record.elements.Contains(element);
  // The highest level bars only an element he already carries, since buying that one raises the
  // level instead of adding an element.
  if (isCarried && record.ElementLevel >= ParameterUInt(Tuning::HighestElementLevel))
    return ProcessActionUtil::Tell(record, Texts::ElementIsGrown);
  if (!ProcessActionUtil::CanPay(record, price)) return;
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::GoldPaid);
  // If the element can't be added, he keeps his gold and the offer stays on its stand.
  if (!isCarried && !ProcessActionUtil::AddElement(record, element)) return;
  PickElement();
  if (isCarried) BattleUtil::UpgradeElementLevel(&hero, element);
  else ProcessActionUtil::Tell(record, Texts::Bought);
  record.ReduceGoldCoin(price);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  Kill();
  ProcessActionUtil::ChoiceEnded(record);
}
