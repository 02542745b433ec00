#include "game/core/level/level_data_builder.h"

namespace game {

using base::GameType;

namespace {

LocalSettingsType LocalSettingsTypeOf(GameType type) {
  switch (type) {
    case GameType::LiveOps:
    case GameType::EventsLimited:
      return LocalSettingsType::LiveOps;
    case GameType::DailyChallenge:
      return LocalSettingsType::Dc;
    default:
      return LocalSettingsType::Default;
  }
}

}  // namespace

std::shared_ptr<LevelData> CreateLevelData(const LevelConfig& config, const ILevelMetaInfo* metaInfo,
                                           base::ISettings& playerSettings, const IGameplayRules& rules) {
  const bool hasMistakesLimit = playerSettings.GetValue(base::SettingsItemType::MistakesLimit);
  auto data =
      std::make_shared<LevelData>(config.Mode, LocalSettingsTypeOf(GameTypeOf(metaInfo)), hasMistakesLimit);
  data->Statistics.Turns = 1;
  data->Cells = config.CellsData;
  for (int cell = 0; cell < config.CellCount(); ++cell)
    if (!config.IsGiven(cell)) data->Cells[cell] = 0;
  data->Edits.resize(config.CellCount());
  data->RewardedCells.resize(config.CellCount());
  if (rules.FastModeExists()) data->FastMode = false;
  return data;
}

}  // namespace game
