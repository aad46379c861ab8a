// The tuning values of the table Parameter, by what they set: name, row, and the form of the value, "" for any text.
// What each of them means exactly stands beside it in the table; the baker holds the two together.
#pragma once

// clang-format off
#define TUNING_VALUES \
  PARAMETER(UnknownDecoration, "0", "number") \
  PARAMETER(RevivalPrices, "2", "numbers") \
  PARAMETER(BarrelDamage, "3", "damage") \
  PARAMETER(BarrelRadius, "4", "number") \
  PARAMETER(RegentWindOfFire, "5", "skill") \
  PARAMETER(RegentWindOfWater, "6", "skill") \
  PARAMETER(RegentWindOfEarth, "7", "skill") \
  PARAMETER(RegentWindOfLightning, "8", "skill") \
  PARAMETER(RegentWindOfCold, "9", "skill") \
  PARAMETER(RegentWindOfDark, "10", "skill") \
  PARAMETER(RevivalsInRun, "12", "number") \
  PARAMETER(EliteChance, "14", "number") \
  PARAMETER(EliteChancePerBattle, "15", "number") \
  PARAMETER(BonusChance, "16", "number") \
  PARAMETER(BonusChancePerPuzzle, "17", "number") \
  PARAMETER(LurkingSpikesDamage, "18", "damage") \
  PARAMETER(BurningDamage, "19", "damage") \
  PARAMETER(BurningInterval, "20", "number") \
  PARAMETER(WanderingBossChance, "21", "number") \
  PARAMETER(PeddlerWait, "22", "number") \
  PARAMETER(LavaBuff, "23", "buff|number") \
  PARAMETER(WaterBuff, "24", "buff|number") \
  PARAMETER(MudBuff, "25", "buff|number") \
  PARAMETER(NoKillerPicture, "27", "") \
  PARAMETER(FoeHealthPerPlayer, "28", "number") \
  PARAMETER(FoeDamagePerPlayer, "29", "number") \
  PARAMETER(HealthPerTick, "31", "number") \
  PARAMETER(SoulsToReturn, "36", "number") \
  PARAMETER(CagedLizards, "60", "actors") \
  PARAMETER(BrackleRestBuff, "61", "buff") \
  PARAMETER(BrackleHurtRestBuff, "62", "buff") \
  PARAMETER(BrackleStrikes, "64", "number") \
  PARAMETER(BrackleRest, "65", "number") \
  PARAMETER(BrackleHurtStrikes, "66", "number") \
  PARAMETER(BrackleHurtRest, "67", "number") \
  PARAMETER(BrackleAwakeBuff, "68", "buff") \
  PARAMETER(GhostForms, "70", "actors") \
  PARAMETER(HeroAttackInterval, "71", "number") \
  PARAMETER(FriendlyHitCut, "72", "number") \
  PARAMETER(StillmasterCasts, "74", "number") \
  PARAMETER(StillmasterCastInterval, "75", "number") \
  PARAMETER(StillmasterRest, "76", "number") \
  PARAMETER(StillmasterShortRest, "77", "number") \
  PARAMETER(StillmasterWeather, "78", "number") \
  PARAMETER(HealthOfTheFallen, "79", "number") \
  PARAMETER(PeddlerPrices, "82", "numbers") \
  PARAMETER(PeddlerOffers, "83", "number") \
  PARAMETER(ExitWait, "85", "number") \
  PARAMETER(RandomTrinkets, "88", "trinkets") \
  PARAMETER(PendulumDamage, "107", "damage") \
  PARAMETER(QuillSecondWind, "108", "number") \
  PARAMETER(QuillBuff, "109", "buff") \
  PARAMETER(SoulStays, "114", "number") \
  PARAMETER(DropStays, "115", "number") \
  PARAMETER(ArenaBoxes, "120", "number") \
  PARAMETER(ArenaFirstShrink, "121", "number") \
  PARAMETER(ArenaShrinkInterval, "122", "number") \
  PARAMETER(ArenaBurnInterval, "123", "number") \
  PARAMETER(ArenaBurnDamage, "124", "number") \
  PARAMETER(ArenaDropStays, "125", "number") \
  PARAMETER(ArenaItemCount, "126", "number") \
  PARAMETER(ArenaItem, "127", "item") \
  PARAMETER(ArenaBoxDrop, "128", "drop") \
  PARAMETER(ArenaHitCut, "129", "number") \
  PARAMETER(TwinLiesDown, "130", "number") \
  PARAMETER(ArenaHealCut, "131", "number") \
  PARAMETER(PoisonWaterBuff, "135", "buff|number") \
  PARAMETER(TwinHealthOnRising, "138", "number") \
  PARAMETER(AdvertUnlockHours, "156", "number") \
  PARAMETER(DewdropsPerEssence, "159", "share") \
  PARAMETER(QuakeRockDamage, "161", "number") \
  PARAMETER(QuakeRockLies, "162", "number") \
  PARAMETER(CinderCrewBuffs, "163", "buff|buff") \
  PARAMETER(CinderHungryBuff, "164", "buff") \
  PARAMETER(QuakeShake, "165", "numbers") \
  PARAMETER(QuakeRocks, "166", "number|number|number") \
  PARAMETER(CinderRageHealth, "168", "number") \
  PARAMETER(GambleTime, "170", "number") \
  PARAMETER(QuakeWarning, "171", "number") \
  PARAMETER(HensPerCoop, "175", "number|number") \
  PARAMETER(HenChargeSpeed, "176", "number|number") \
  PARAMETER(DuchessSecondStage, "177", "number") \
  PARAMETER(EightfingerShakenOff, "179", "number") \
  PARAMETER(EightfingerWorld, "180", "world") \
  PARAMETER(EightfingerBuff, "181", "buff") \
  PARAMETER(ThornwickArmourPerSapling, "184", "number") \
  PARAMETER(ThornwickStrikesBack, "185", "number") \
  PARAMETER(HighestElementLevel, "190", "number") \
  PARAMETER(ElementUpgradeDrop, "191", "drop") \
  PARAMETER(GoldLooks, "192", "number|number|number") \
  PARAMETER(EssenceLooks, "193", "number|number|number") \
  PARAMETER(BargainPrice, "196", "number") \
  PARAMETER(DiggerBuff, "201", "buff") \
  PARAMETER(TalentResetPrice, "204", "number") \
  PARAMETER(GoldPerPlayer, "220", "number") \
  PARAMETER(DefeatCountdown, "223", "number") \
  PARAMETER(RegentPause, "224", "number") \
  PARAMETER(LesserRegentPause, "225", "number") \
  PARAMETER(ApprenticeRestBuff, "226", "buff") \
  PARAMETER(ApprenticeHurtRestBuff, "227", "buff") \
  PARAMETER(ApprenticeStrikes, "228", "number") \
  PARAMETER(ApprenticeRest, "229", "number") \
  PARAMETER(ApprenticeHurtStrikes, "230", "number") \
  PARAMETER(ApprenticeHurtRest, "231", "number") \
  PARAMETER(LadleSecondStage, "232", "number") \
  PARAMETER(LadleStayHealth, "233", "numbers") \
  PARAMETER(LadleStay, "234", "number") \
  PARAMETER(IcewickHelpers, "235", "number") \
  PARAMETER(MostParcelPoints, "236", "number") \
  PARAMETER(ParcelPointSeconds, "237", "number") \
  PARAMETER(BodyKingDecorations, "240", "number") \
  PARAMETER(HallowmasDecorations, "241", "number") \
  PARAMETER(ChristmasDecorations, "242", "number") \
  PARAMETER(SpringDecorations, "243", "number") \
  PARAMETER(WeaponDrawPrice, "245", "number") \
  PARAMETER(WeaponDrawerSize, "246", "number") \
  PARAMETER(TwoElementWeaponValue, "247", "number") \
  PARAMETER(WheelPrizes, "250", "") \
  PARAMETER(WheelPrice, "251", "number") \
  PARAMETER(WheelSpinsADay, "253", "number") \
  PARAMETER(CorkReward, "254", "number") \
  PARAMETER(RevivalsInChallenge, "256", "number") \
  PARAMETER(DailyGift, "259", "rewards") \
  PARAMETER(WeaponValue, "260", "number")
// clang-format on

struct Tuning {
// Makes one constant of each entry and drops its form. PARAMETER(BarrelRadius, "4", "number")
// becomes a constant BarrelRadius with the value "4", so Tuning::BarrelRadius is the key of a row
// and not the radius; the number itself has to be read from the table. The compiler checks neither
// row nor form: with "3" in place of "4" the code would still build, but BarrelRadius would then
// name the row of BarrelDamage, whose value has the form "damage".
#define PARAMETER(name, row, form) static constexpr const char* name = row;
  // The list takes its meaning from the PARAMETER that is defined where it is expanded, so the
  // definition has to stand above this line. Dropping it afterwards lets other code define
  // PARAMETER in its own way and go through the same entries, for example to use the form. A new
  // value needs one entry in the list and nothing here; each line of the list but the last must
  // end in a backslash. A name used twice doesn't compile, a row used twice does. The expansion
  // must also come before FriendlyHeroHitCut, which copies HeroAttackInterval and so holds "71" as
  // well.
  TUNING_VALUES
#undef PARAMETER
  static constexpr const char* FriendlyHeroHitCut = HeroAttackInterval;  // one row is both
};
