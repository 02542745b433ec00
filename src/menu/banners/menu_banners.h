// The banners that features show in the main menu.
//
//   menu::AddBanner(project.services, {"layouts/daily/banner", menu::BannerPriority::DailyChallenge});
#pragma once

#include <string>
#include <vector>

#include "menu/banners/banner_base.h"

namespace core {
class ContextBase;
}

namespace menu {

struct BannerEntry {
  std::string Layout;  // must contain an IBannerAdapter
  BannerData Data;
  // If true, the banner is only shown when BannerController::ShowMathPuzzleBanner(true) is called.
  bool IsMathPuzzleBanner = false;
};

// This service only exists if at least one feature has added a banner.
struct MenuBanners {
  std::vector<BannerEntry> Entries;
};

void AddBanner(core::ContextBase& services, BannerEntry entry);

}  // namespace menu
