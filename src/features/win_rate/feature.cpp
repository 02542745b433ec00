#include "features/win_rate/feature.h"

#include <stdexcept>

#include "features/win_rate/rules/win_rate_controller.h"

namespace win_rate {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding& project) {
  const base::Path table = project.engine.Settings().assetsFolder / "levels/win_rates.json";
  auto storage = WinRateStorageReduced::Parse(base::ReadText(table).value_or(""));
  if (!storage) throw std::runtime_error(table.string() + " cannot be read");
  const base::Path copyFolder =
      project.Get<core::ResourcesDataPathProvider>().GetDirectoryPath("Android") / "WinRate";
  project.services.BindWithImplementation<game::IWinRateController>(
      std::make_unique<WinRateController>(project.engine, *std::move(storage), copyFolder));
}

}  // namespace win_rate
