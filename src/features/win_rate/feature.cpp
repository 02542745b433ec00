/*
 * Loads the average win rates and binds the controller that serves them.
 */
#include "features/win_rate/feature.h"

#include <stdexcept>

#include "features/win_rate/rules/win_rate_controller.h"

namespace win_rate {

void Bind(core::Binding& project) {
  const base::Path averagesFile = project.engine.Settings().assetsFolder / "levels/win_rates.json";
  auto averages = WinRateStorageReduced::Parse(base::ReadText(averagesFile).value_or(""));
  // The averages are the fallback for levels without a usable rate of their own, so the controller
  // isn't created without them.
  if (!averages) throw std::runtime_error(averagesFile.string() + " cannot be read");
  constexpr std::string_view FolderForAllPlatforms = "Android";
  const base::Path levelRatesFolder =
      project.Get<core::ResourcesDataPathProvider>().GetDirectoryPath(FolderForAllPlatforms) / "WinRate";
  project.services.BindWithImplementation<game::IWinRateController>(
      std::make_unique<WinRateController>(project.engine, *std::move(averages), levelRatesFolder));
}

}  // namespace win_rate
