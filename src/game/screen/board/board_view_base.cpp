#include "game/screen/board/board_view_base.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/scene/node.h"

namespace game {

void BoardViewBase::Describe(engine::Fields& fields) {
  fields("cell", _cellTemplate);
  fields("container", _boardContainer);
  fields("waves", _waves);
}

BoardCells& BoardViewBase::Cells() {
  if (!_cells) throw std::logic_error("the board must be initialised before its cells are used");
  return *_cells;
}

void BoardViewBase::Initialize(BoardModel& model) {
  UnInitialize();
  _themes = core::ProjectContext::GetInstance<ui::GameThemeManager>();
  if (!_themes) throw std::logic_error("the board needs a theme manager");
  _model = &model;
  _isInit = _isPaused = false;
  _cells = std::make_unique<BoardCells>(*this, model, GetHighlightRules());
  CreateBoard(model.Config());
  ChangeTheme(Palette());
  _cells->UpdateCells();
  _isInit = true;

  _subscriptions.Listen(_themes->ThemeChanged, [this](const ui::Palette& palette) { ChangeTheme(palette); });
  _subscriptions.Listen(_themes->StyleChanged, [this](int style) { ChangeStyle(style); });
  // Turning mistake checking on or off changes the colours of the digits that the player has entered.
  _subscriptions.Listen(model.Data().LocalSettings.Changed,
                        [this](base::SettingsItemType) { _cells->RefreshEnteredDigits(); });
}

void BoardViewBase::UnInitialize() {
  _subscriptions.Clear();
  if (_cells) _cells->UnInitialize();
}

// --- creation

void BoardViewBase::CreateBoard(const LevelConfig& config) {
  _boardContainer->DestroyChildren();
  CreateCells(config);
  const base::Vec2 cellCount{static_cast<float>(config.Width), static_cast<float>(config.Height)};
  _lines.emplace(*_boardContainer, cellCount, _cellSize);
}

void BoardViewBase::CreateCells(const LevelConfig& config) {
  const Cell::Setting setting{
      .MaxNumber = config.MaxNumber,
      .DigitMaterial = std::make_shared<engine::Material>(engine::Material::Shader::Text),
      .Palette = Palette(),
      .Style = _themes->CurrentStyle(),
      .IsStyleUsed = config.Mode == base::GameMode::Classic};
  const float middleColumn = static_cast<float>(config.Width - 1) / 2;
  const float middleRow = static_cast<float>(config.Height - 1) / 2;
  for (int y = 0; y < config.Height; ++y)
    for (int x = 0; x < config.Width; ++x) {
      Cell& cell = _cellTemplate.Make<Cell>(*_boardContainer);
      _cellSize = cell.node().Size();
      cell.node().SetName(base::Format("cell_{0}_{1}", x, y));
      const base::Vec2 cellsFromCentre{static_cast<float>(x) - middleColumn,
                                       middleRow - static_cast<float>(y)};
      cell.node().SetPosition(cellsFromCentre * _cellSize);
      cell.Initialize(setting);
      _cells->Add(cell);
    }
}

// --- appearance

void BoardViewBase::ChangeTheme(const ui::Palette& palette) {
  _lines->SetColours(palette.Board.CellsColors.Lines, BoldLineColour());
  for (const auto& cell : _cells->All()) cell->ChangeTheme(palette);
}

void BoardViewBase::ChangeStyle(int style) {
  for (const auto& cell : _cells->All()) cell->ChangeStyle(style);
}

void BoardViewBase::SetIsPaused(bool isPaused) {
  _isPaused = isPaused;
  if (!_cells) return;
  for (const auto& cell : _cells->All()) {
    if (isPaused)
      cell->HideCell();
    else
      cell->ShowCell();
  }
  if (isPaused)
    _cells->ClearSelection(OnlyRemoveHighlights, CellModifier::None);
  else
    _cells->UpdateSelection();
}

void BoardViewBase::AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) {
  for (const auto& cell : _cells->All()) cell->Animation().AnimateAlpha(cellAlpha, time);
  _lines->FadeBoldLinesTo(BoldLineColour().WithAlpha(boardAlpha), time);
}

}  // namespace game
