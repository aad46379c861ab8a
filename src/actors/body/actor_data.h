// The record of one actor: the hero, a monster, a boss or a summoned one. HP and shield are whole points, MP hundredths
// of an energy point, times logic time in seconds.
#pragma once
#include "actors/body/skill_data.h"
#include "core/services/value.h"
#include "core/simulation/holds.h"
#include "data/tables/gear_tables.h"
#include "proto/game.pb.h"

class ActorBase;
class BaseObject;
class BuffData;
class MapRoom;
enum class SceneEventType;

// What only the second skill system asks of an actor; no rule changes it.
struct SecondSkillTraits {
  bool IsBlind = false, IsChaos = false;
  LFloat Mass = 1;
};

class ActorData {
 public:
  using AttrLayers = OrderedMap<int32_t, OrderedMap<int32_t, uint32_t>>;  // layer to AttrType to value

  Ptr<ActorBase> actorBase;  // none until the actor is created
  uint64_t uid = 0;          // the player, 0 for all others
  uint32_t level = 0, exp = 0;
  bool isCallActor = false;  // summoned
  std::string nickName;
  int32_t campType = 0;
  Ptr<MapRoom> mapRoom;
  bool isLeave = false;
  uint32_t multFlagIndex = 0;  // the player's place in a room of several, from 1
  uint32_t multChikenRank = 0;
  LFloat attackCdTime;

  uint32_t cfgId = 0;
  Ptr<const ActorVo> cfgVo;
  ActorType actorType = ActorType::None;
  uint32_t dressId = 0;
  Ptr<const DressVo> dressVo;
  Ptr<GameOldProto::Actor> actor;  // the profile's own record while the hero is the local player's
  Ptr<GameOldProto::Weapon> weapon;

  LFloat surviveStartTime, surviveTotalTime;
  uint32_t currHp = 0, maxHp = 0, currMp = 0, maxMp = 0, currShield = 0, maxShield = 0;
  uint32_t recoverHp = 0, recoverMp = 0;  // per second
  LFloat speed = 1, moveSpeed, attackMoveSpeed = 1;

  Holds isForbid, isFrozen, isDizzy, isStay, isImmune, isHidden, isCarried;
  bool isDead = false, isChaos = false, isAnger = false;
  bool isHiding = false, isBlind = false;
  bool isFalling = false;  // on his spare rope: he counts as dead for blows, but not for the battle's result
  bool moveState = false, attackState = false;
  LVector2 moveDirect, attackDirect;
  bool isReadyToNext = false;

  uint32_t accessoryAddMaxHpByNum = 0, accessoryAddMaxMpByNum = 0, accessoryRecoverMpByNum = 0;
  LFloat accessoryAddMoveSpeedByPercent, accessoryElementCD, accessoryCapacity = 1, accessoryAttackMoveSpeed;

  uint32_t blackShopCount = 0;
  List<GameOldProto::MonsterKill> monsterKills, monsterKillsLevel;
  LFloat reviveTime;
  LFloat damageAdd = 1;
  LFloat addCoinNumRate;
  List<uint32_t> elements;

  List<uint32_t> lockAccessorys;            // found locked in this run
  List<uint32_t> allLockAccessorys;         // the profile's
  List<uint32_t> unlockAccessorys;          // worn in this run
  List<uint32_t> allUnlockAccessorys;       // the profile's
  List<Ptr<const AccessoryVo>> accessorys;  // rows of those worn
  OrderedMap<uint32_t, uint32_t> accessoryLevels;

  uint32_t goldCoin = 0;
  uint32_t blueCoin = 0;  // element energy of the run
  List<uint32_t> packages, rewardWeapons, skillRecipes, allSkillRecipes;
  OrderedMap<uint32_t, uint32_t> keepsakes;  // found in the run, and in the profile at once: item to count
  List<uint32_t> leftBehind;                 // of these, when the run is over: what found no free place at home
  List<Ptr<const SkillRecipeVo>> equippedRecipes;
  uint32_t reviveCount = 0, reviveByAds = 0;
  uint32_t itemId = 0, itemNum = 0;
  OrderedMap<uint32_t, LFloat> itemCD;  // logic time when an item can be used again
  uint32_t itemHpUseNum = 0, itemMpUseNum = 0;

  // By "Buff" and a buff type, the decay per second with "Reduce" behind.
  OrderedMap<std::string, uint32_t> buffFiguresConfig, buffFiguresReduceConfig;

  Ptr<BaseObject> actionItem;
  uint32_t choices = 0;  // so far: the number of the latest one
  SceneEventType sceneEventType{};
  Values sceneEventParamValues;
  bool isGiveup = false;
  Ptr<SkillData> currSkillData;
  uint32_t ElementLevel = 0, AddMaxHpByPercent = 0, AddAttackByPercent = 0;  // the run's; percents in thousandths

  List<uint32_t> buffList;  // ids of buffValues
  List<Ptr<BuffData>> buffValues;
  OrderedMap<std::string, uint32_t> buffFigures;
  OrderedMap<uint32_t, LFloat> controlBuffCd;
  OrderedMap<uint32_t, LFloat> addSpeed, reduceSpeed;
  OrderedMap<uint32_t, LFloat> talentData;
  List<uint32_t> immuneBuffs, immuneAttrs, weaknessAttrs;
  List<Ptr<SkillData>> skills;

  OrderedMap<int32_t, int32_t> passiveSkillAddBuffTime;
  OrderedMap<int32_t, std::string> passiveSkillAddBuffDamage;
  OrderedMap<int32_t, uint32_t> baseAttribute;
  AttrLayers buffAttribute, passiveSkillAttribute;
  List<Ptr<PassiveSkillData>> passiveSkillDatas;
  bool oneHp = false;  // a passive skill saves the next deadly hit
  SecondSkillTraits second;

  // Takes the actor's row, its skills and immunities, with full HP.
  void SetData(uint32_t id, uint32_t level, uint32_t exp);
  // Binds a saved hero and weapon: elements, accessories and talents.
  void SetActor(Ptr<GameOldProto::Actor> actor, Ptr<GameOldProto::Weapon> weapon);

  void UpdateAccessoryAttr();
  void UpdateAttr();
  // Both of the above. HP keep their share of the maximum unless they are filled.
  void UpdatePlayerAttrs(bool isSetMaxHp = false, bool isSetMaxMp = false);

  // His health stands at the top of the screen, not over his head.
  bool HasBossBar() const {
    return actorType == ActorType::Boss || actorType == ActorType::Boss2 || actorType == ActorType::MiniBoss;
  }
  bool HasFallen() const { return isDead && !isFalling; }
  // What one to three elements make for this hero, by an equipped recipe or by his own combinations; 0 for nothing.
  uint32_t SkillOfElements(const List<uint32_t>& chosen) const;

  uint32_t GetAccessoryLevel(uint32_t itemId) const { return accessoryLevels.Get(itemId); }
  // The row at the accessory's level; none for one that this version of the game doesn't know.
  Ptr<const AccessoryVo> AccessoryRow(uint32_t itemId) const;
  void AddAccessory(uint32_t itemId);
  uint32_t GetWeaponValue(uint32_t attrType) const;
  LFloat GetTalentValue(uint32_t type) const { return talentData.Get(type); }
  bool GetAccessoryByGroup(uint32_t group, Ptr<const AccessoryVo>& accessoryVo) const;

  void GetUp();  // a fallen friend begins the next map with a little health
  void AddHp(uint32_t value);
  void AddMp(uint32_t value);
  void ReduceHp(uint32_t value);
  void ReduceMp(uint32_t value);
  void ReduceGoldCoin(uint32_t num);
  LFloat GetMaxCdTime() const;

  // Layers of attributes, for passive skills. attrStr: "type,thousandths of the base,flat value|…".
  void AddKeyAttr(int32_t key, const std::string& attrStr, AttrLayers& attrs, int32_t count);
  void RemoveKeyAttr(int32_t key, AttrLayers& attrs);
  uint32_t GetBaseAttr(int32_t type) const { return baseAttribute.Get(type); }
  uint32_t GetOtherAttr(int32_t type, const AttrLayers& attrs) const;
  uint32_t GetTotalAttr(int32_t type) const;

 private:
  void AddAccessoryAttr(const AccessoryVo& accessory);
  void AddAccessoryBuff(const std::string& buffId);
  void ChangeAttr(int32_t type, uint32_t value);
};
