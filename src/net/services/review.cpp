/*
 * Picks web pages from the settings in an order of preference and has the device open them. The
 * settings are asked anew at each call.
 */
#include "net/services/review.h"

#include "engine/device.h"
#include "engine/log.h"
#include "net/settings.h"

namespace {
// Each page stands in for the one before it.
std::string FirstOf(std::initializer_list<const char*> keys) {
  for (const char* key : keys)
    if (std::string address = Settings::WebAddress(key); !address.empty()) return address;
  return "";
}
std::string ReviewPage() { return FirstOf({"review_address", "store_address"}); }
// Unlike ReviewPage it also accepts the website, so with that alone there is a store page but no
// request for a rating.
std::string StorePage() { return FirstOf({"store_address", "review_address", "website_address"}); }
}  // namespace

bool InAppReviewManager::IsOffered() { return !ReviewPage().empty(); }
bool InAppReviewManager::HasStorePage() { return !StorePage().empty(); }

void InAppReviewManager::ShowReview() {
  if (!IsOffered()) return LogWarning("Requesting review flow failed: NotSetUp");
  if (Device::OpenAddress(ReviewPage())) LogInfo("In-app review launched successfully.");
  else LogWarning("Launching review flow failed: NoBrowser");
}

void InAppReviewManager::OpenStorePage() {
  std::string page = StorePage();
  if (page.empty()) return;
  // An address with "?id=5" in it goes on with "&", one without a question mark with "?".
  Device::OpenAddress(page + (page.find('?') == page.npos ? "?" : "&") + "showAllReviews=true");
}
