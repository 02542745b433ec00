// The banners that features have for the main menu. Each adds its own once, when it is bound, before or after
// the menu; with the first one the menu gets its strip.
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
  std::string Layout;  // with an IBannerAdapter
  BannerData Data;
  // Shown and hidden by IMenuBanners::ShowMathPuzzleBanner, and not with all the others.
  bool HasOwnSwitch = false;
};

struct MenuBanners {
  static constexpr const char* StripLayout = "layouts/menu/banner_strip";
  std::vector<BannerEntry> Entries;
};

void AddBanner(core::ContextBase& services, BannerEntry entry);

}  // namespace menu
