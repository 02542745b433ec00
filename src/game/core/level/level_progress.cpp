#include "game/core/level/level_progress.h"

#include <algorithm>
#include <cmath>

#include "base/runtime.h"
#include "serialization/records/level_config.h"
#include "serialization/serializer.h"

namespace game {

using base::Bytes;
using base::GameMode;

std::optional<std::string> FixProgressIfNeed(LevelProgress& progress) {
  if (!progress.Level) return "the puzzle can't be read";
  if (!progress.Data) return "the state of the game does not read";
  const LevelConfig& config = *progress.Level;
  LevelData& data = *progress.Data;
  if (auto fault = FindError(config)) return fault;
  if (data.RewardedCells.empty())
    for (std::size_t i = 0; i < data.Cells.size() && i < config.CellsData.size(); ++i)
      data.RewardedCells.push_back(data.Cells[i] == config.CellsData[i] ||
                                   data.Cells[i] == config.CellsData[i] + config.MaxNumber);
  return FindError(data, config);
}

std::shared_ptr<LevelData> ReadLevelData(GameMode mode, const serialization::LevelSaveData& record) {
  const std::uint8_t type = record.LocalSettings.Type;
  const auto settings =
      type == 1 || type == 2 ? static_cast<LocalSettingsType>(type) : LocalSettingsType::Default;
  auto data = std::make_shared<LevelData>(mode, settings, record.LocalSettings.ErrorsLimit);
  static_cast<serialization::LevelStatisticsData&>(data->Statistics) = record.Statistics;
  data->Analytics.Load(record.Analytics);
  data->Cells = record.Cells;
  data->Edits = record.Edits;
  data->RewardedCells = record.RewardedCells;
  data->SelectedCellPosition = {record.SelectedCellPosition.X, record.SelectedCellPosition.Y};
  data->EditEnabled = record.EditEnabled;
  if (record.FastMode == 1 || record.FastMode == 2) data->FastMode = record.FastMode == 2;
  for (auto step = record.History.rbegin(); step != record.History.rend(); ++step)
    data->History.Push(step->Cells, step->Edits,
                       {step->SelectedCellPosition.X, step->SelectedCellPosition.Y});
  data->HintsCount.Set(record.HintsCount);
  return data;
}

namespace {

enum Kind : std::uint8_t { ClassicKind = 0, KillerKind = 1 };

// Serializes the record of a classic or killer level and wraps it in an envelope that stores the variant.
template <class Envelope, class Classic, class Killer, class Fill>
std::optional<Bytes> Wrap(GameMode mode, Fill fill) {
  Envelope envelope;
  std::optional<Bytes> inner = Bytes();  // stays empty for other variants
  if (mode == GameMode::Classic) {
    inner = serialization::Serialize(fill(Classic{}));
  } else if (mode == GameMode::Killer) {
    envelope.Type = KillerKind;
    inner = serialization::Serialize(fill(Killer{}));
  }
  if (!inner) return std::nullopt;
  envelope.DataBytes = std::move(*inner);
  return serialization::Serialize(envelope);
}

void FillCommon(const LevelConfig& config, serialization::ClassicLevelSaveConfig& record) {
  record.Mode = static_cast<std::uint8_t>(config.Mode);
  record.Difficulty = static_cast<std::uint8_t>(config.Difficulty);
  record.LevelId = config.LevelId;
  record.CellsData = config.CellsData;
  record.CellsVisibilityData = config.CellsVisibilityData;
  record.Height = config.Height;
  record.Width = config.Width;
  record.MaxNumber = config.MaxNumber;
  record.MaxMistakesCount = config.MaxMistakesCount;
  record.TimeLimit = config.TimeLimit;
  record.OriginTimeLimit = config.OriginTimeLimit;
  record.NonetHeight = config.NonetHeight;
  record.NonetWidth = config.NonetWidth;
}

LevelConfig ReadCommon(const serialization::ClassicLevelSaveConfig& record) {
  LevelConfig config;
  config.Mode = static_cast<GameMode>(record.Mode);
  config.Difficulty = static_cast<base::LevelDifficulty>(record.Difficulty);
  config.LevelId = record.LevelId;
  config.CellsData = record.CellsData;
  config.CellsVisibilityData = record.CellsVisibilityData;
  config.Height = record.Height;
  config.Width = record.Width;
  config.MaxNumber = record.MaxNumber;
  config.MaxMistakesCount = record.MaxMistakesCount;
  config.SetTimeLimit(record.TimeLimit, record.OriginTimeLimit);
  config.NonetHeight = record.NonetHeight;
  config.NonetWidth = record.NonetWidth;
  return config;
}

// Returns the position to save as the selected cell. When the player continues a level in fast mode, the
// digit in this cell becomes the chosen digit on the number pad. If the selected cell contains a different
// digit than the chosen one, for example after a hint, returns a cell with the chosen digit instead. If there
// is no such cell, returns an empty one, so that no digit is chosen.
CellPosition FindCellToSave(const LevelData& data) {
  const CellPosition selected = data.SelectedCellPosition;
  if (data.FastMode != true || !data.ChosenDigit) return selected;
  const int chosen = *data.ChosenDigit;
  const int side = static_cast<int>(std::lround(std::sqrt(data.Cells.size())));  // also the largest digit
  const auto digitOf = [side](int value) { return value > side ? value - side : value; };
  const int value = data.Cells[selected.x + selected.y * side];
  const int digit = digitOf(value);
  if (digit == 0 || digit == chosen) return selected;
  // The player has just placed the last copy of this digit, so the number pad has deselected it.
  const bool isUsedUp = value == digit && std::ranges::count(data.Cells, digit, digitOf) >= side;
  if (chosen == 0 && isUsedUp) return selected;
  for (const int wanted : {chosen, 0}) {
    const int cell = static_cast<int>(std::ranges::find(data.Cells, wanted, digitOf) - data.Cells.begin());
    if (cell < std::ssize(data.Cells)) return {cell % side, cell / side};
  }
  return selected;
}

void Fill(const LevelData& data, serialization::LevelSaveData& record) {
  const LocalLevelSettings& settings = data.LocalSettings;
  const bool isEvent = settings.Type() == LocalSettingsType::LiveOps;
  record.LocalSettings = {!isEvent && settings.ErrorsLimit(), static_cast<std::uint8_t>(settings.Type())};
  record.Statistics = data.Statistics;
  record.Analytics = *data.Analytics;
  record.Cells = data.Cells;
  record.Edits = data.Edits;
  record.RewardedCells = data.RewardedCells;
  const CellPosition selected = FindCellToSave(data);
  record.SelectedCellPosition = {selected.x, selected.y};
  record.EditEnabled = data.EditEnabled;
  record.FastMode = !data.FastMode ? 0 : *data.FastMode ? 2 : 1;
  for (int age = 0; age < data.History.Count(); ++age) record.History.push_back(data.History[age]);
  record.HintsCount = data.HintsCount.Value();
}

template <class Record>
std::shared_ptr<LevelData> ReadContainer(GameMode mode, std::span<const std::uint8_t> bytes) {
  const auto record = serialization::TryDeserialize<Record>(bytes);
  return record ? ReadLevelData(mode, *record) : nullptr;
}

}  // namespace

namespace LevelProgressSerializer {

std::optional<Bytes> SerializeLevelConfig(const LevelConfig& config) {
  using namespace serialization;
  return Wrap<LevelConfigSerialized, ClassicLevelSaveConfig, KillerLevelSaveConfig>(
      config.Mode, [&]<class Record>(Record record) {
        FillCommon(config, record);
        if constexpr (std::is_same_v<Record, KillerLevelSaveConfig>) record.Groups = config.Groups;
        return record;
      });
}

std::optional<LevelConfig> TryDeserializeLevelConfig(std::span<const std::uint8_t> bytes) {
  const auto envelope = serialization::TryDeserialize<serialization::LevelConfigSerialized>(bytes);
  if (!envelope) return std::nullopt;
  std::optional<LevelConfig> config;
  if (envelope->Type == ClassicKind) {
    if (const auto record =
            serialization::TryDeserialize<serialization::ClassicLevelSaveConfig>(envelope->DataBytes))
      config = ReadCommon(*record);
  } else if (envelope->Type == KillerKind) {
    if (const auto record =
            serialization::TryDeserialize<serialization::KillerLevelSaveConfig>(envelope->DataBytes)) {
      config = ReadCommon(*record);
      config->Groups = record->Groups;
    }
  }
  if (!config) return std::nullopt;
  if (const auto fault = FindError(*config)) {
    base::LogError("LevelProgressSerializer", "invalid saved puzzle: " + *fault);
    return std::nullopt;
  }
  return config;
}

std::optional<Bytes> SerializeLevelData(const LevelData& data) {
  using namespace serialization;
  return Wrap<LevelDataSerialized, ClassicLevelSaveData, KillerLevelSaveData>(data.Mode, [&](auto record) {
    Fill(data, record);
    return record;
  });
}

std::shared_ptr<LevelData> TryDeserializeLevelData(std::span<const std::uint8_t> bytes) {
  const auto envelope = serialization::TryDeserialize<serialization::LevelDataSerialized>(bytes);
  if (!envelope) return nullptr;
  if (envelope->Type == ClassicKind)
    return ReadContainer<serialization::ClassicLevelSaveData>(GameMode::Classic, envelope->DataBytes);
  if (envelope->Type == KillerKind)
    return ReadContainer<serialization::KillerLevelSaveData>(GameMode::Killer, envelope->DataBytes);
  return nullptr;
}

std::optional<Bytes> SerializeLevelProgress(const LevelProgress& progress) {
  if (!progress.Data || !progress.Level) return std::nullopt;
  auto data = SerializeLevelData(*progress.Data);
  auto level = SerializeLevelConfig(*progress.Level);
  if (!data || !level) return std::nullopt;
  return serialization::Serialize(serialization::LevelSaveProgress{
      static_cast<std::uint8_t>(progress.Mode), static_cast<std::uint8_t>(progress.Difficulty), progress.Id,
      std::move(*data), std::move(*level), progress.Version});
}

std::optional<LevelProgress> TryDeserializeLevelProgress(std::span<const std::uint8_t> bytes) {
  const auto record = serialization::TryDeserialize<serialization::LevelSaveProgress>(bytes);
  if (!record) return std::nullopt;
  LevelProgress progress{static_cast<GameMode>(record->Mode),
                         static_cast<base::LevelDifficulty>(record->Difficulty),
                         record->Id,
                         TryDeserializeLevelData(record->Data),
                         TryDeserializeLevelConfig(record->Level),
                         record->Version};
  if (const auto fault = FixProgressIfNeed(progress)) {
    base::LogError("LevelProgressSerializer", "invalid saved game: " + *fault);
    return std::nullopt;
  }
  return progress;
}

bool CheckProtocolVersion(std::span<const std::uint8_t> bytes) {
  return !bytes.empty() && bytes[0] == 1;
}

}  // namespace LevelProgressSerializer

}  // namespace game
