#include "data/player/battle_prices.h"

#include "actors/body/actor_data.h"
#include "core/services/event_system.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "net/services/platform_services_manager.h"

namespace {
uint32_t Revivals() { return ClientData::actorData->reviveCount; }
uint32_t EntryOf(const std::string& prices, char mark, uint32_t index) { return ToUInt(Split(prices, mark).at(index)); }

void TakeDiamonds(uint32_t price) {
  LocalData::SetDiamond(LocalData::Diamond() - std::min(price, LocalData::Diamond()));
}

void SavePurse() {
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}
}  // namespace

uint32_t BattlePrices::RevivalTickets() { return Revivals() / 4 + 1; }
uint32_t BattlePrices::RevivalDiamonds() { return EntryOf(ParameterText("2"), ',', Revivals()); }
bool BattlePrices::HasRevivalTickets() { return LocalData::userData->reviveticket() >= RevivalTickets(); }

void BattlePrices::PayRevival(GameOldProto::ReviveType type) {
  GameOldProto::UserData& profile = *LocalData::userData;
  if (type == GameOldProto::Ticket) {
    profile.set_reviveticket(profile.reviveticket() - std::min(RevivalTickets(), profile.reviveticket()));
  } else if (type == GameOldProto::Diamond) {
    TakeDiamonds(RevivalDiamonds());
    profile.set_costdiamondtotal(profile.costdiamondtotal() + RevivalDiamonds());
    PlatformServicesManager::LogEvent("DiamondCost", "Revive");
  }
  SavePurse();
}

uint32_t BattlePrices::MarketDiamonds(uint32_t bought) { return EntryOf(ParameterText("82"), '|', bought); }

void BattlePrices::PayMarket(uint32_t bought) {
  TakeDiamonds(MarketDiamonds(bought));
  SavePurse();
}
