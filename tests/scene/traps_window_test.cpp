// Leaves pictures of the objects at rest and at work in build/traps, and fails when one of them misses a picture.
#include "actors/body/battle_util.h"
#include "core/services/camera_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "engine/graphics/atlas.h"
#include "engine/graphics/sprite_renderer.h"
#include "scene/shops/scene_func_black_market.h"
#include "tests/scene/trap_room.h"

// Lays out the object tiles in a drawn room, sets them off and saves pictures, failing where a
// tile has no view. The first test shows each view name once, at rest and then four times after
// the hero has stepped on every tile and struck it with water. The second arranges the shops and
// compares the sprites that are active on each good with its icon and price.
TEST(TrapPictures, EveryKindIsDrawnAtRestAndAtWork) {
  TrapRoom room(Views::Drawn);
  std::set<std::string> shown;
  List<LVector2> places;
  for (auto& tile : TileSet::Get("Objects").Entries()) {
    // Twelve to a row, from x = -11 to 11. The integer division puts the rows at y = 6, 4, 1, -2
    // and so on.
    int code = int(tile->item.itemType), x = places.Count() % 12 * 2 - 11, y = 6 - places.Count() / 12 * 11 / 4;
    // The name is inserted last, so a tile that is passed over for another reason doesn't use it
    // up.
    if (code / 1000 == 9 || tile->item.view.empty() || !shown.insert(tile->item.view).second) continue;
    EXPECT_TRUE(room.Put(tile->item.name, x, y)->view) << tile->item.name;
    places.Add({x, y});
  }
  ASSERT_FALSE(places.IsEmpty());
  // He has to walk over every trap and come out alive.
  room.Record().isImmune.Set(true, this);
  Windows::CloseAll();
  room.StepOn(11, -7, 1);
  CameraManager::Instance()->SetTarget(Node::Create("middle", TrapRoom::Place(0, 0).ToVector3()), true);
  room.Run(33);
  room.SavePicture("build/traps/rest.png");
  for (LVector2 place : places) {
    room.StepOn(place.x.ToInt(), place.y.ToInt(), 1);
    room.Strike("2", place.x.ToInt(), place.y.ToInt());
  }
  for (int i = 1; i <= 4; i++) {
    // The waits grow, so the pictures come 12, 36, 72 and 120 frames after the last strike.
    room.StepOn(11, -7, 12 * i);
    room.SavePicture("build/traps/work" + std::to_string(i) + ".png");
  }
}

TEST(TrapPictures, ShopsShowTheirGoodsAndPrices) {
  TrapRoom room(Views::Drawn);
  room.Put("altar", -8, 3);
  room.Put("loneAltar", -1, 3);
  room.Put("bargainStall", 6, 3);
  room.Put("market", -6, -1);
  Ptr<SceneFuncBlackMarketCharge> machine = room.Put<SceneFuncBlackMarketCharge>("refill", 0, -1);
  Ptr<ActorBase> peddler = room.Spawn(701, TrapRoom::Place(5, -1));
  EventSystem::DispatchEvent(EventType::ShowAltarTitle, true);
  BattleUtil::UpgradeElementLevel(room.Hero(), 1);
  room.Record().itemId = 206;
  room.Record().itemNum = 1;
  room.Record().goldCoin = 50;
  room.StepOn(1, -1, 90);
  machine->ChargeItem(room.Hero());
  room.Run(8);
  room.SavePicture("build/traps/shops.png");
  // An empty market would let the loop below pass without a check.
  ASSERT_FALSE(SceneFuncBlackMarket::blackMarketItemList.IsEmpty());
  for (Ptr<SceneFuncBlackMarketItem> good : SceneFuncBlackMarket::blackMarketItemList) {
    std::vector<const Sprite*> shown;
    for (SpriteRenderer* picture : good->view->GetAll<SpriteRenderer>())
      if (picture->node->IsActive()) shown.push_back(picture->sprite);
    auto isShown = [&](const std::string& name) { return std::ranges::count(shown, FindSprite("ItemIcon/" + name)); };
    EXPECT_TRUE(isShown(ItemCFG::items[good->itemUseVo->Id].ItemIcon)) << good->itemUseVo->Id;
    // Each digit is only looked for, not counted: a price of 100 needs one 1 and one 0.
    for (char digit : std::to_string(good->itemUseVo->Price)) EXPECT_TRUE(isShown(std::string("1xNumber_") + digit));
  }
  room.Hero()->SetPosition(peddler->logicPosition - LVector2(0.25_lf, 0));
  room.Run(20);
  EventSystem::DispatchEvent(EventType::BlackMarketShow, true);
  room.Run(10);
  room.SavePicture("build/traps/peddler.png");
}
