// How a buff comes onto an actor and leaves him.
#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/hits/damage_math.h"
#include "data/tables/cells.h"

namespace {
// Counted from the moment a control buff is deleted, not from when it was given.
constexpr LFloat controlCooldown = 6;
// Buffs that accessories give can call for further ones without end.
constexpr int deepestAnswer = 4;

// Compares whole numbers, so 10 is not found in "101|102". Empty parts are skipped, and an empty
// list holds nothing.
bool Lists(const std::string& list, char mark, uint32_t number) {
  for (std::string_view part : Split(list, mark))
    if (!part.empty() && ToUInt(part) == number) return true;
  return false;
}

bool IsControl(const BuffVo& buffVo) { return buffVo.IsCtrl == 2 || buffVo.IsCtrl == 3; }

// Runs what an accessory adds to a new buff, unless it is itself such an answer many times over.
template <class F>
void Answer(F&& addBuff) {
  // The count spans all actors, but each of the two callers has its own, since every lambda is a
  // type of its own and so gets its own copy of this static. Depths 0 to 3 run; a fifth nested
  // answer is dropped without a word.
  static int depth = 0;
  if (depth >= deepestAnswer) return;
  // The destructor lowers the count even when addBuff throws. Otherwise one fault would leave it
  // raised and use up the depth for later answers.
  struct Level {
    Level() { depth++; }
    ~Level() { depth--; }
  } level;
  addBuff();
}
}  // namespace

void ActorBase::AddBuff(Ptr<ActorBase> caster, Ptr<SkillData> skillData) {
  AddBuff(caster, skillData->Buff, skillData->BuffFigure);
}

// Ids and figures are paired by position: "101|104" with "50|80" gives buff 101 a figure of 50 and
// buff 104 one of 80. Without figures each id brings plainBuffFigure. A text of "0" means no buff.
void ActorBase::AddBuff(Ptr<ActorBase> caster, const std::string& buff, const std::string& buffFigure) {
  constexpr size_t mostPlainBuffs = 8;
  if (buff.empty() || buff == "0") return;
  std::vector<std::string_view> ids = Split(buff, '|'), figures;
  if (!buffFigure.empty()) figures = Split(buffFigure, '|');
  for (size_t i = 0; i < ids.size(); i++) {
    if (ids[i].empty()) continue;
    size_t given = buffFigure.empty() ? mostPlainBuffs : figures.size();
    // Without figures up to eight places are allowed. The check comes inside the loop, so the
    // buffs before the faulty place have already been added when it throws.
    if (i >= given) throw RuleFault("buffs \"" + buff + "\" have too few figures: \"" + buffFigure + "\"");
    AddBuff(caster, ToUInt(ids[i]), buffFigure.empty() ? plainBuffFigure : ToUInt(figures[i]));
  }
}

// A new buff must gather enough, meet no immunity, replace its group's former buff and get past
// the conflicts. One already carried skips all that and is only renewed. The control checks hold
// for both.
void ActorBase::AddBuff(Ptr<ActorBase> caster, uint32_t buffId, uint32_t buffFigure) {
  ActorData& record = *actorData;
  bool isKeptAway = record.isImmune && caster != this;  // what protects him lets his own in
  if (buffId == 0 || record.isDead || isKeptAway || record.immuneBuffs.Contains(buffId)) return;
  const BuffVo* buffVo = BuffCFG::items.Find(buffId);
  // CanotAddBuff on the carrier also stops the renewal of buffs he already has.
  if (!buffVo || HasBuffType(BuffType::CanotAddBuff)) return;

  bool isNew = !record.buffList.Contains(buffId);
  if (isNew) {
    if (!CheckBuffFigure(caster, *buffVo, buffFigure) || IsImmuneBuff(*buffVo)) return;
    if (Ptr<BuffData> replaced = GetBuffByGroup(buffVo->Group)) DeleteBuff(replaced->buffVo->Id);
    // React may put another row in buffVo. From here on buffId can be out of date, so a new buff
    // is entered under buffVo->Id.
    if (!React(buffVo)) return;
  }
  // A carried control buff finds itself here, so it can't be prolonged while it lasts.
  if (HasSameIsCtrlBuff(*buffVo) || CtrlBuffIsCd(*buffVo)) return;

  Ptr<BuffData> buff = isNew ? nullptr : GetBuffById(buffId);
  if (!buff) {
    buff = Make<BuffData>(*buffVo, this, caster);
    // Both lists must hold the buff before Add runs its rule, as a rule may look for it or delete
    // it by id.
    record.buffList.Add(buffVo->Id);
    record.buffValues.Add(buff);
    buff->Add();
  }
  // Worked out on each renewal too. The time is set, not added up: a buff of 5 seconds with 2 left
  // goes back to 5. The start rule doesn't run again.
  LFloat lifeTime = BuffLifeTime(caster, *buffVo);
  buff->caster = caster;
  buff->lifeTime = lifeTime;
  AnswerNewBuff(*buffVo);
}

// Some buffs take only when enough of them has come together.
bool ActorBase::CheckBuffFigure(Ptr<ActorBase> caster, const BuffVo& buffVo, uint32_t figureNum) {
  // Radiation on the caster multiplies what a blow brings: 100 with a ParamValue1 of 3 counts as
  // 300. The product is taken in 64 bits and capped, since certainBuffFigure would wrap around.
  if (caster && buffVo.Type == BuffType::DarkExplosion)
    if (Ptr<BuffData> radiation = caster->GetBuffByType(BuffType::Radiation))
      figureNum = uint32_t(std::min<uint64_t>(UINT32_MAX, uint64_t(figureNum) * radiation->buffVo->ParamValue1));
  std::string key = "Buff" + std::to_string(buffVo.Type);
  const uint32_t* threshold = actorData->buffFiguresConfig.Find(key);
  if (!threshold) return true;
  // Kept by type, so different buffs of one type fill the same figure. With a threshold of 250,
  // plain blows make 100, 200 and 300: the third takes, and the 50 too many are lost with the
  // reset.
  uint32_t& figure = actorData->buffFigures.GetOrAdd(key);
  figure = uint32_t(std::min<uint64_t>(UINT32_MAX, uint64_t(figure) + figureNum));
  if (figure < *threshold) return false;
  figure = 0;
  return true;
}

// Worn accessories and carried buffs name a type to refuse, but the rows of immuneAttrs list
// single buff ids.
bool ActorBase::IsImmuneBuff(const BuffVo& buffVo) const {
  for (Ptr<const AccessoryVo> worn : actorData->accessorys)
    if (worn->Type == AccessroyType::ImmuneBuff && ToUInt(worn->Parameter1) == buffVo.Type) return true;
  for (uint32_t element : actorData->immuneAttrs) {
    const BuffAttributeVo* row = BuffAttributeCFG::items.Find(element);
    if (row && Lists(row->BuffId, ',', buffVo.Id)) return true;
  }
  for (Ptr<BuffData> buff : actorData->buffValues)
    if ((buff->Is(BuffType::ImmuneBuff) || buff->Is(BuffType::DefendAttrDamage_And_ImmuneBuff)) &&
        ToUInt(buff->buffVo->ParamValue3) == buffVo.Type)
      return true;
  return false;
}

// A new buff may meet one that is carried: it is refused, or both become a third. False when nothing is left to add.
bool ActorBase::React(const BuffVo*& buffVo) {
  // Rows work one way, BuffType1 for the newcomer and BuffType2 for the carried one. The first row
  // that fits decides, and the result is not matched against the rows again.
  for (const BuffConflictVo& conflict : BuffConflictCFG::items) {
    if (conflict.BuffType1 != buffVo->Type) continue;
    Ptr<BuffData> carried = GetBuffByType(conflict.BuffType2);
    if (!carried) continue;
    if (!conflict.AreReplaced()) return false;
    DeleteBuff(carried->buffVo->Id);
    buffVo = &BuffCFG::items[conflict.BuffId];
    // Only the first buff was checked for immunity, so the third needs its own check. If it is
    // refused, the carried one is gone all the same.
    if (IsImmuneBuff(*buffVo)) return false;
    if (Ptr<BuffData> replaced = GetBuffByGroup(buffVo->Group)) DeleteBuff(replaced->buffVo->Id);
    return true;
  }
  return true;
}

// Compares the IsCtrl values themselves, so one buff of 2 and one of 3 can be carried together.
bool ActorBase::HasSameIsCtrlBuff(const BuffVo& buffVo) const {
  if (!IsControl(buffVo)) return false;
  for (Ptr<BuffData> buff : actorData->buffValues)
    if (buff->buffVo->IsCtrl == buffVo.IsCtrl) return true;
  return false;
}

bool ActorBase::CtrlBuffIsCd(const BuffVo& buffVo) const {
  const LFloat* ended = actorData->controlBuffCd.Find(buffVo.Group);
  // The limit itself still refuses: ended at 10, the group is shut up to and including 16. A group
  // without an entry is open.
  return ended && Now() - *ended <= controlCooldown;
}

LFloat ActorBase::BuffLifeTime(Ptr<ActorBase> caster, const BuffVo& buffVo) {
  LFloat extra, factor = 1;
  if (caster) {
    auto& accessorys = caster->actorData->accessorys;
    for (int i = accessorys.Count() - 1; i >= 0; i--) {
      const AccessoryVo& worn = *accessorys[i];
      // Asked only after the accessory's type is known, because for AddSustainBuffTime the same
      // Parameter1 is a share and not a buff type.
      auto isForThisType = [&] { return ToUInt(worn.Parameter1) == buffVo.Type; };
      if (worn.Type == AccessroyType::AddBuffTime && isForThisType())
        extra += LFloat::Thousandths(ToUInt(worn.Parameter2));
      if (worn.Type == AccessroyType::AddSustainBuffTime && buffVo.DurationCanChange == 1)
        factor += LFloat::Thousandths(ToUInt(worn.Parameter1));
      if (worn.Type == AccessroyType::BeAddBuffToCasterAddBuff && isForThisType() &&
          DrawChance() <= ToInt(worn.Parameter3))
        Answer([&] { caster->AddBuff(this, ToUInt(worn.Parameter2), plainBuffFigure); });
    }
  }
  return (LFloat::Thousandths(buffVo.Duration) + extra) * factor;
}

// Here the carrier's own accessories answer, on a renewal as well. He counts as the caster, so his
// isImmune doesn't keep the answer away.
void ActorBase::AnswerNewBuff(const BuffVo& buffVo) {
  for (Ptr<const AccessoryVo> worn : actorData->accessorys)
    if (worn->Type == AccessroyType::BeAddBuffDoAddBuff && Lists(worn->Parameter1, '|', buffVo.Type) &&
        Happens(ToInt(worn->Parameter3)))
      Answer([&] { AddBuff(this, ToUInt(worn->Parameter2), plainBuffFigure); });
}

void ActorBase::DeleteBuff(uint32_t buffId) {
  Ptr<BuffData> buff = GetBuffById(buffId);
  if (!buff) return;
  if (IsControl(*buff->buffVo)) actorData->controlBuffCd.Set(buff->buffVo->Group, Now());
  // Out of both lists before the end rule runs, so that a follow-up buff added by that rule
  // doesn't meet this one as its group's or as a control buff. The local pointer keeps it alive
  // until then.
  actorData->buffList.Remove(buffId);
  actorData->buffValues.Remove(buff);
  buff->Remove();
}

void ActorBase::RemoveAllBuff(uint32_t removeBuffType) {
  auto& buffs = actorData->buffValues;
  // An end rule may add or remove other buffs, so the count is read again at each step and an
  // index past the end is passed over.
  for (int i = buffs.Count() - 1; i >= 0; i--)
    if (i < buffs.Count() && buffs[i]->buffVo->RemoveType == removeBuffType) DeleteBuff(buffs[i]->buffVo->Id);
}

namespace {
// When several match, the first in the order of Entries() stands for them all; null when none
// does.
template <class Matches>
Ptr<BuffData> FirstBuff(const ActorData& record, Matches matches) {
  for (const Ptr<BuffData>& buff : record.buffValues.Entries())
    if (matches(*buff->buffVo)) return buff;
  return nullptr;
}
}  // namespace

Ptr<BuffData> ActorBase::GetBuffByType(uint32_t buffType) const {
  return FirstBuff(*actorData, [&](const BuffVo& row) { return row.Type == buffType; });
}

Ptr<BuffData> ActorBase::GetBuffById(uint32_t buffId) const {
  return FirstBuff(*actorData, [&](const BuffVo& row) { return row.Id == buffId; });
}

Ptr<BuffData> ActorBase::GetBuffByGroup(uint32_t group) const {
  return FirstBuff(*actorData, [&](const BuffVo& row) { return row.Group == group; });
}
