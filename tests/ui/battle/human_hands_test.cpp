// People at the controls: their keys overlap, they click before they have let go, and what they tap slips away under
// them. What they mean happens all the same.
#include <random>

#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "map/level/map_manager.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

namespace {
struct Hands {
  const char* name;
  int finger;        // of an input script; -1 is the mouse
  bool strikesKeys;  // for the flasks
  int slip;          // how far a tap strays, in units
};

class Person : public Yard {
 public:
  Person(const Hands& hands, uint32_t seed) : Yard(Views::Unseen), hands(hands), chance(seed) {
    Open();
    Hero()->actorData->elements = aimedElements;
    EventSystem::DispatchEvent(EventType::UpdateElement);
    Dummy(foePlace.x, foePlace.y);
    Wait(1);
  }

  // One cast after another, each with elements of its own, at his foe or where he pulls. Returns how many came out
  // otherwise.
  int Misunderstood(int casts) {
    for (int i = 0; i < casts; i++) Plan();
    Wish* current = nullptr;
    for (int picture = 0; picture <= PictureAt(now + 1000); picture++) {
      if (auto next = wishes.find(picture); next != wishes.end()) {
        current = &next->second;
        Hero()->SetPosition(At(0, 0));
        Hero()->actorData->currMp = Hero()->actorData->maxMp;
      }
      Picture(deeds[picture]);
      if (Ptr<SkillBase> skill = Hero()->skillBase; skill && current)
        current->hasHappened = skill->skillData->Id == current->skillId &&
                               (skill->endDirect.Normalized() - current->aim).Magnitude() < 0.3_lf;
    }
    return int(std::ranges::count_if(wishes, [](auto& wish) { return !wish.second.hasHappened; }));
  }

 private:
  static inline const List<uint32_t> aimedElements{1, 4, 6};  // whatever they make finds the nearest foe
  static constexpr LVector2 foePlace{-0.9_lf, 1.2_lf};        // cells
  struct Wish {
    uint32_t skillId;
    LVector2 aim;
    bool hasHappened = false;
  };

  int Between(int least, int most) { return least + int(chance() % uint32_t(most - least + 1)); }
  LVector2 AnyWay() { return Turned(LVector2::right, Between(0, 359)); }
  static int PictureAt(int ms) { return ms * 60 / 1000; }

  void Do(int ms, const std::string& what) { deeds[PictureAt(ms)] += what + "\n"; }
  void Tap(int from, int until, const Node& button, LVector2 pulled) {
    std::string finger = std::to_string(hands.finger) + " ";
    Vec2 place = button.WorldPosition().XY(), end = place + pulled.ToVector2();
    auto at = [&](Vec2 place) { return finger + std::to_string(place.x) + " " + std::to_string(place.y); };
    Do(from, "1 down " + at(place));
    Do((from + until) / 2, "0 down " + at(place) + "\n1 move " + at(end));
    Do(until, "1 up " + finger);
  }

  void Plan() {
    List<uint32_t> chosen = aimedElements;
    for (int count = Between(1, 3); chosen.Count() > count;) chosen.RemoveAt(chance() % uint32_t(chosen.Count()));
    int pressed = now, released = now;
    for (uint32_t element : chosen) {
      int flask = aimedElements.IndexOf(element);
      pressed = hands.strikesKeys ? std::max(pressed + 40, released - Between(-40, 120)) : released + Between(40, 120);
      released = pressed + Between(40, 180);
      const std::string key = "1 key " + std::to_string(flask + 1);
      if (hands.strikesKeys) Do(pressed, key + " down"), Do(released, key + " up");
      else
        Tap(pressed, released, *MainUI::Instance->skillItems[size_t(flask)]->node, AnyWay() * Between(0, hands.slip));
    }
    int click = std::max(hands.strikesKeys ? pressed + Between(60, 180) : released + Between(40, 120), readyAt);
    bool pulls = Between(0, 3) == 0;
    LVector2 way = AnyWay();
    int letGo = click + (pulls ? 400 : Between(40, 180));
    Tap(click, letGo, *MainUI::Instance->attackJoystick->node, way * (pulls ? 70 : Between(0, hands.slip)));
    wishes[PictureAt(click)] = {Hero()->actorData->SkillOfElements(chosen), pulls ? way : foePlace.Normalized()};
    readyAt = click + 700;
    now = hands.strikesKeys ? std::max(click + 20, letGo - Between(-200, 200)) : letGo;  // the other hand goes on
  }

  Hands hands;
  std::mt19937 chance;
  std::map<int, std::string> deeds;  // by picture
  std::map<int, Wish> wishes;        // by the picture of the click
  int now = 0, readyAt = 0;          // ms
};
}  // namespace

TEST(HumanHands, WhatTheyMeanHappens) {
  constexpr Hands all[] = {{"mouse", -1, true, 4}, {"touchpad", -1, true, 8}, {"thumbs", 1, false, 9}};
  constexpr int casts = 60;
  for (const Hands& hands : all)
    for (uint32_t seed : {1, 2})
      EXPECT_LE(Person(hands, seed).Misunderstood(casts), casts / 20) << hands.name << " " << seed;
}

// He sets out just before a friend takes the gate, and lets go behind the cover.
TEST(HumanHands, NobodyRunsOnByHimselfInTheNextLevel) {
  RealGame game(Views::Unseen);
  game.EnterHome();
  MapManager::EnterRoguelike(false);
  game.Wait(3);
  game.Picture("1 key D down");
  MapManager::EnterRoguelikeNextLevel();
  game.Wait(0.1f);
  game.Picture("1 key D up");
  game.Wait(3);
  EXPECT_FALSE(game.Hero()->actorData->moveState);
}
