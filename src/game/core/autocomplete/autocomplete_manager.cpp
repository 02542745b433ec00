#include "game/core/autocomplete/autocomplete_manager.h"

#include "base/text.h"
#include "game/core/board/board_controller.h"

namespace game {

using base::LevelDifficulty;

namespace {

constexpr std::string_view FeatureStartVersion = "5.8.0";

class Search {
 public:
  Search(const BoardModel& model, AutocompleteSequence& sequence) : _model(model), _sequence(sequence) {}

  void CheckConditions(CellPosition at, const Nonet& nonet) {
    const LevelConfig& config = _model.Config();
    SearchUnit(nonet, AutocompleteType::Block);
    SearchUnit({{0, at.y}, {config.Width, at.y + 1}}, AutocompleteType::Row);
    SearchUnit({{at.x, 0}, {at.x + 1, config.Height}}, AutocompleteType::Column);
  }

 private:
  void SearchUnit(const Nonet& unit, AutocompleteType type) {
    const auto cell = FindOnlyOpenCell(unit);
    if (!cell) return;
    _sequence.Add(*cell, type);
    CheckConditions(*cell, _sequence.GetNonet({*cell, type}));
  }

  std::optional<CellPosition> FindOnlyOpenCell(const Nonet& unit) const {
    std::optional<CellPosition> only;
    for (int x = unit.Start.x; x < unit.End.x; ++x)
      for (int y = unit.Start.y; y < unit.End.y; ++y) {
        if (!IsOpen({x, y})) continue;
        if (only) return std::nullopt;
        only = {x, y};
      }
    return only;
  }

  // Returns true if the cell is empty or wrong, and isn't in the sequence yet.
  bool IsOpen(CellPosition at) const {
    const BoardModelCells& cells = _model.Cells();
    return cells.GetCell(at) != cells.GetCellAnswer(at) && !_sequence.Contain(at);
  }

  const BoardModel& _model;
  AutocompleteSequence& _sequence;
};

}  // namespace

void FindAutocomplete(const BoardModel& model, CellPosition position, const Nonet& nonet,
                      AutocompleteSequence& sequence) {
  Search search(model, sequence);
  search.CheckConditions(position, nonet);
  for (int i = 0; i < sequence.Count(); ++i)
    search.CheckConditions(sequence[i].CellPosition, sequence.GetNonet(sequence[i]));
  sequence.IsLast = sequence.Count() > 0 && model.Cells().CountEmptyCells() == sequence.Count();
}

bool AutocompleteManager::CanUseFeature(const LevelConfig& config, bool isContinue,
                                        std::string_view saveVersion) const {
  if (config.Difficulty == LevelDifficulty::Fast || config.Difficulty == LevelDifficulty::Giant) return false;
  if (!_rules.AutocompleteEnabled()) return false;
  return !isContinue || base::CompareVersions(FeatureStartVersion, saveVersion) >= 0;
}

void AutocompleteManager::Initialize(BoardController& board, bool isContinue, std::string_view saveVersion) {
  Dispose();
  const auto model = board.Model();
  const LevelConfig& config = model->Config();
  if (!CanUseFeature(config, isContinue, saveVersion)) return;
  _board = &board;
  _sequence = AutocompleteSequence(config.NonetWidth, config.NonetHeight);
  _cellChanged = model->CellChanged.Subscribe([this](const CellChangedMeta& meta) { OnCellChanged(meta); });
}

void AutocompleteManager::OnCellChanged(const CellChangedMeta& meta) {
  if (!_settings.GetValue(base::SettingsItemType::Autocomplete)) return;
  const bool isAccepted = meta.Nonet != Nonet();
  if (!isAccepted || Has(meta.Type, EventType::Undone) || Has(meta.Type, EventType::Autocomplete)) return;

  const auto model = _board->Model();
  _sequence.Clear();
  FindAutocomplete(*model, meta.CellPosition, meta.Nonet, _sequence);
  if (_sequence.Count() == 0) return;
  CountSequence();
  const AutocompleteType type = _sequence.IsLast         ? AutocompleteType::Final
                                : _sequence.Count() == 1 ? _sequence[0].Type
                                                         : AutocompleteType::Series;
  ++_fillCounter;
  _board->PlayAutocompleteAnimation(_sequence);
  _reports.SendAutocomplete(model->Config(), type, _fillCounter, model->Data().Statistics.Time1S());
}

void AutocompleteManager::CountSequence() {
  const auto model = _board->Model();
  LevelAnalytics& analytics = model->Data().Analytics;
  int corrections = 0;
  for (const auto& item : _sequence) corrections += model->Cells().GetCell(item.CellPosition) != 0;
  analytics.Add(&LevelAnalyticsData::AutocompleteCorrections, corrections);
  if (_sequence.Count() > 1) analytics.Add(&LevelAnalyticsData::AutocompleteStreaks);
  analytics.Add(&LevelAnalyticsData::AutocompleteFills, _sequence.Count());
  analytics.SaveAutocompleteData();
}

}  // namespace game
