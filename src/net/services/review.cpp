#include "net/services/review.h"

#include "engine/device.h"
#include "engine/log.h"
#include "net/settings.h"

namespace {
// Either page stands in for the other.
std::string PageOf(const char* key, const char* otherKey) {
  std::string address = Settings::WebAddress(key);
  return address.empty() ? Settings::WebAddress(otherKey) : address;
}
}  // namespace

bool InAppReviewManager::IsOffered() { return !PageOf("review_address", "store_address").empty(); }

void InAppReviewManager::ShowReview() {
  if (!IsOffered()) return LogWarning("Requesting review flow failed: NotSetUp");
  if (Device::OpenAddress(PageOf("review_address", "store_address"))) LogInfo("In-app review launched successfully.");
  else LogWarning("Launching review flow failed: NoBrowser");
}

void InAppReviewManager::OpenStorePage() {
  std::string page = PageOf("store_address", "review_address");
  Device::OpenAddress(page + (page.find('?') == page.npos ? "?" : "&") + "showAllReviews=true");
}
