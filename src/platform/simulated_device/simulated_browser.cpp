#include "platform/simulated_device/simulated_browser.h"

#include <algorithm>
#include <array>

#include "base/terms/constants.h"
#include "platform/simulated_device/native_sheet.h"

namespace platform {

void SimulatedBrowser::Show(std::string_view address) {
  using base::DeploymentSettings;
  // The page's address, and the name that is used for it in localization keys.
  using Page = std::pair<std::string_view, std::string_view>;
  constexpr auto Pages = std::to_array<Page>({{DeploymentSettings::RulesUrl, "rules"},
                                              {DeploymentSettings::MathPuzzlePlayableUrl, "math"},
                                              {DeploymentSettings::MoreGamesUrl, "games"},
                                              {DeploymentSettings::WebsiteUrl, "website"},
                                              {DeploymentSettings::SocialPageUrl, "social"},
                                              {DeploymentSettings::TermsUrl, "terms"},
                                              {DeploymentSettings::PrivacyPolicyUrl, "policy"},
                                              {DeploymentSettings::LicensesUrl, "licenses"},
                                              {DeploymentSettings::BrambleAdjustUrl, "bramble"},
                                              {"https://store.example/apps/com.vardimont.sudoku", "review"}});
  const auto page = std::ranges::find(Pages, address, &Page::first);
  if (page != Pages.end()) NativeSheet::OpenPage(_engine, std::string(page->second));
}

}  // namespace platform
