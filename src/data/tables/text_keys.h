// Texts that the code asks for in more than one place. Those of a single place stand there by their key.
#pragma once

// The values are keys, not texts: "210270" has to go through LanguageManager::GetText, or through
// ShowToastOfKey, which does that itself. ShowToast takes the finished text and would show the
// digits. Both take a const char*, so the compiler doesn't notice a mix-up, nor a mistyped digit.
// Code refers to the constants by name, so their order is free, and giving one a new key changes
// the text wherever the constant is used.
struct Texts {
  static constexpr const char* Confirm = "210270";
  static constexpr const char* Cancel = "210003";
  static constexpr const char* Ok = "210121";
  static constexpr const char* CouldNotLoad = "800021";
  static constexpr const char* Element = "210689";
  static constexpr const char* RoomIsClosed = "210097";
  static constexpr const char* RoomIsFull = "870018";
  static constexpr const char* NotOpenYet = "210023";
  static constexpr const char* NoRoomFound = "850006";
  static constexpr const char* ReturnHome = "210256";
  static constexpr const char* NotEnoughDewdrops = "210185";
  static constexpr const char* OtherVersion = "870016";
  static constexpr const char* ChangeName = "860007";
  static constexpr const char* DeleteAccount = "850004";
  static constexpr const char* RateTheGame = "800025";
  static constexpr const char* CouldNotSave = "800020";
  static constexpr const char* DrawerIsFull = "800006";
  static constexpr const char* NotEnoughOf = "210793";
  static constexpr const char* NoneYet = "210629";
  static constexpr const char* Bargain = "210608";
  static constexpr const char* PointsLeft = "210592";
  static constexpr const char* ElementIsGrown = "210533";
  static constexpr const char* GiftCode = "210357";
  static constexpr const char* RecipesExplained = "210331";
  static constexpr const char* RemovedFromRoom = "210261";
  static constexpr const char* SoulsToGo = "210244";
  static constexpr const char* GoOn = "210225";
  static constexpr const char* BuyForDewdrops = "210222";
  static constexpr const char* PayInDewdrops = "210199";
  static constexpr const char* SlotLocked = "210197";
  static constexpr const char* Unlock = "210193";
  static constexpr const char* Trinkets = "210192";
  static constexpr const char* YouGot = "210187";
  static constexpr const char* FollowTheWick = "210176";
  static constexpr const char* TapToGoOn = "210109";
  // Sounds has a Leave too, with "2002", a row of the table Audio. The two have the same type, so
  // only the struct's name tells the text from the sound.
  static constexpr const char* Leave = "210100";
  static constexpr const char* Bought = "210048";
  static constexpr const char* NotEnoughButtons = "210046";
  static constexpr const char* Time = "210038";
  static constexpr const char* DragToAim = "170052";
  static constexpr const char* TakeFireFirst = "870070";
  static constexpr const char* BringTheFire = "170006";
};
