/*
 * Puts a good's stand into the world and, on each logic update, has ProcessActionUtil check it for
 * the purchase event given at construction.
 */
#include "scene/shops/shop_offer.h"

#include "core/services/resource_manager.h"
#include "data/tables/cells.h"
#include "data/tables/gear_tables.h"
#include "scene/shops/shop_views.h"

void ShopOffer::UpdateLogic() {
  BaseObject::UpdateLogic();
  ProcessActionUtil::CheckAction(this, purchase);
}

void ShopOffer::Show(const std::string& resName, const std::string& iconName, uint32_t price) {
  ResourceManager::Instance()->LoadMapItem(resName, [&](const Prefab* stand) {
    if (!stand) return;
    view = stand->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
    if (auto* offer = view->Get<OfferView>()) offer->Show(iconName, price);
  });
}

// Parameter1 is the share that is still paid, in thousandths: with 500, a price of 80 becomes 40.
uint32_t ShopOffer::Discounted(uint32_t price, const AccessoryVo& accessory) {
  return uint32_t((price * LFloat::Thousandths(ToUInt(accessory.Parameter1))).ToLong());
}
