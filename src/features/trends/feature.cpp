/*
 * Loads the tables behind the progress lines, builds the trends from them and makes the debug
 * window available. The tables are read first, because the trends are given both of them when they
 * are created. A table that can't be read or parsed ends the setup with an exception, so the
 * trends are never built from incomplete data.
 */
#include "features/trends/feature.h"

#include <stdexcept>

#include "engine/content/assets.h"
#include "features/trends/rules/trends.h"
#include "features/trends/rules/users_beaten_trend_config.h"
#include "features/trends/screens/trends_debug_window.h"
#include "ui/texts/localization_controller.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_manager.h"

namespace trends {

namespace {
template <class Record>
Record ParseTable(std::string_view name, const std::optional<std::string>& text) {
  // Used as it stands if there is no text, since the parser doesn't run then. The exception would
  // say, for example, "config/trends: cannot be read".
  std::string error = "cannot be read";
  auto record = text ? core::FromJson<Record>(*text, &error) : std::nullopt;
  if (!record) throw std::runtime_error(base::Format("{0}: {1}", name, error));
  return *std::move(record);
}

const TrendsConfigContainer& BindConfig(core::Binding& project) {
  constexpr std::string_view AssetName = "config/trends";
  const auto text = project.engine.GetAssets().ReadText(AssetName);
  return project.Bind<TrendsConfigContainer>(ParseTable<TrendsConfigContainer>(AssetName, text));
}

// Unlike the settings, this table is read as a file from the assets folder.
const statistics::IUsersBeatenPercentileProvider& BindPercentiles(core::Binding& project) {
  constexpr std::string_view FileName = "levels/percentiles.json";
  const auto text = base::ReadText(project.engine.Settings().assetsFolder / FileName);
  auto& tables = project.Bind<UsersBeatenTrendConfigProvider>(
      ParseTable<UsersBeatenTrendConfigProvider>(FileName, text));
  // The current table is chosen once, here. The registered service and the trends both get this
  // same object.
  auto& percentiles = tables.CurrentConfig();
  project.services.BindExisting<statistics::IUsersBeatenPercentileProvider>(percentiles);
  return percentiles;
}

void BindTrends(core::Binding& project) {
  const auto& config = BindConfig(project);
  const auto& percentiles = BindPercentiles(project);
  const auto& dates = project.services.Bind<IDateProvider>(std::make_unique<DateProvider>());
  // Passes the function itself, not its result, so no statistics are read on this line.
  // `DailyWins` below is handed over in the same way.
  auto& statistics = project.Bind<CachedStatistics>(statistics::StatisticsUtils::GetData);
  project.services.BindWithImplementation<game::ITrends>(
      std::make_unique<Trends>(TrendServices{.Texts = project.Get<ui::LocalizationController>(),
                                             .SavedValues = project.Get<core::IDataProvider>(),
                                             .Dates = dates,
                                             .Percentiles = percentiles,
                                             .Config = config,
                                             .Statistics = statistics,
                                             .DailyWins = statistics::StatisticsUtils::CountDailyWins}));
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<TrendsDebugWindow>("TrendsDebugWindow");
  types.Add<TrendsTestDateView>("TrendsTestDateView");
  types.Add<TrendsTestIntValue>("TrendsTestIntValue");
}

void Bind(core::Binding& project) {
  BindTrends(project);
  // Only registers how to open the window under this name. Nothing is opened during setup.
  project.Get<ui::NamedWindows>().Add("trends_debug",
                                      [](ui::WindowsManager& windows) { windows.Open<TrendsDebugWindow>(); });
}

}  // namespace trends
