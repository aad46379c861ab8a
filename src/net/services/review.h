// Asks the store for its review dialog. Our stores are pages on the web, named in the settings.
#pragma once
#include <string>

struct InAppReviewManager {
  static bool IsOffered();  // without a page for it nobody is asked for a rating
  static bool HasStorePage();
  static void ShowReview();
  static void OpenStorePage();
};
