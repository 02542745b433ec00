/*
 * Collects the features' banners, in the order of the calls, in one MenuBanners service that the
 * first call creates.
 */
#include "menu/banners/menu_banners.h"

#include <memory>

#include "core/services/context.h"

namespace menu {

void AddBanner(core::ContextBase& services, BannerEntry entry) {
  auto* banners = services.GetInstance<MenuBanners>();
  if (!banners) banners = &services.Bind(std::make_unique<MenuBanners>());
  banners->Entries.push_back(std::move(entry));
}

}  // namespace menu
