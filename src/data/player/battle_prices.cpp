/*
 * Works out what a revival or new market goods cost from how many were bought before, and takes
 * that from the player's profile. PayRevival reads the count anew, so it must run before
 * reviveCount is raised, or the next price would be taken.
 */
#include "data/player/battle_prices.h"

#include "actors/body/actor_data.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "net/services/platform_services_manager.h"

namespace {
uint32_t Revivals() { return ClientData::actorData->reviveCount; }
// Entries count from 0, and the list must reach as far as the index: in "10,20,30" index 2 gives
// 30.
uint32_t EntryOf(const std::string& prices, char mark, uint32_t index) { return ToUInt(Split(prices, mark).at(index)); }

void TakeDiamonds(GameOldProto::UserData& profile, uint32_t price) {
  // The numbers are unsigned, so taking 50 from 30 would wrap around to a huge sum; the smaller of
  // the two is taken, which leaves 0.
  profile.set_diamond(profile.diamond() - std::min(price, profile.diamond()));
}

// A revival of another type costs nothing here.
void PayRevivalFrom(GameOldProto::UserData& profile, GameOldProto::ReviveType type) {
  if (type == GameOldProto::Ticket) {
    profile.set_reviveticket(profile.reviveticket() - std::min(BattlePrices::RevivalTickets(), profile.reviveticket()));
  } else if (type == GameOldProto::Diamond) {
    TakeDiamonds(profile, BattlePrices::RevivalDiamonds());
    profile.set_costdiamondtotal(profile.costdiamondtotal() + BattlePrices::RevivalDiamonds());
  }
}
}  // namespace

// Whole division: after 0 to 3 revivals the next costs 1 ticket, after 4 to 7 it costs 2.
uint32_t BattlePrices::RevivalTickets() { return Revivals() / 4 + 1; }
uint32_t BattlePrices::RevivalDiamonds() { return EntryOf(ParameterText(Tuning::RevivalPrices), ',', Revivals()); }
bool BattlePrices::HasRevivalTickets() { return LocalData::userData->reviveticket() >= RevivalTickets(); }

void BattlePrices::PayRevival(GameOldProto::ReviveType type) {
  PayRevivalFrom(*LocalData::userData, type);
  // The profile at the gate pays at once too, unlike in PayMarket.
  PayRevivalFrom(LocalData::ProfileAtGate(), type);
  if (type == GameOldProto::Diamond) PlatformServicesManager::LogEvent("DiamondCost", "Revive");
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}

uint32_t BattlePrices::MarketDiamonds(uint32_t bought) {
  return EntryOf(ParameterText(Tuning::PeddlerPrices), '|', bought);
}

void BattlePrices::PayMarket(uint32_t bought) {
  TakeDiamonds(*LocalData::userData, MarketDiamonds(bought));  // saved at the gate, with what he bought
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}
