// Shows the board of a running level.
//
// The following classes build on this one. Each derives from the one before:
//   BoardViewZoomable      fits the board into its window and magnifies large boards
//   BoardViewInteractable  turns touches into taps on cells
//   ClassicLikeBoardView   draws the lines around rectangular boxes
//
// The boards in variants/ derive from one of the last two.
#pragma once

#include "base/scope.h"
#include "engine/scene/layout.h"
#include "game/screen/board/board_cells.h"
#include "game/screen/board/board_lines.h"
#include "game/screen/board/completion_waves.h"
#include "ui/themes/game_theme_manager.h"

namespace game {

class BoardViewBase : public engine::Component, public IBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: cell, container, waves
  void OnDestroy() override { UnInitialize(); }

  BoardCells& Cells() override;  // throws if Initialize() was never called

  // Recreates all cells and lines, and subscribes to the model and the themes.
  void Initialize(BoardModel& model) override;
  // The board stays visible, but is no longer updated.
  void UnInitialize() override;
  bool IsInit() const { return _isInit; }

  bool IsPaused() const override { return _isPaused; }
  void SetIsPaused(bool isPaused) override;
  void MockPauseState(bool isPaused) override { _isPaused = isPaused; }
  std::optional<int> NumberFirstInputNumber() const override { return _numberFirstInputNumber; }
  void SetNumberFirstInputNumber(std::optional<int> number) override { _numberFirstInputNumber = number; }

  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void AnimateFullBoard(CellPosition start) override { _waves.PlayBoard(*_cells, start); }
  void Animate(const CellChangedMeta& change) { _waves.Play(*_cells, change); }

  // Called when highlights change. Derived classes can then highlight more than the cells, for example the
  // signs between them.
  virtual void OnAreaHighlighted(const BoardZones::Zone& /*area*/) {}
  virtual void OnSameNumber(int /*index*/) {}
  // `selectedCell` is null after the selection was cleared.
  virtual void OnSelectionChanged(const Cell* /*selectedCell*/) {}
  // A hint has given the cell another background colour.
  virtual void OnCellColoured(int /*index*/, base::Colour /*colour*/) {}

 protected:
  virtual HighlightRules GetHighlightRules() const { return {}; }
  virtual base::Colour BoldLineColour() const { return Palette().Board.CellsColors.Border; }
  virtual void CreateBoard(const LevelConfig& config);
  virtual void ChangeTheme(const ui::Palette& palette);

  BoardModel& Model() const { return *_model; }
  const ui::Palette& Palette() const { return _themes->CurrentThemePalette(); }
  engine::Node& Container() const { return *_boardContainer; }
  base::Vec2 CellSize() const { return _cellSize; }
  const CompletionWaves& Waves() const { return _waves; }
  BoardLines& Lines() { return *_lines; }

 private:
  void CreateCells(const LevelConfig& config);
  void ChangeStyle(int style);

  engine::Template _cellTemplate;
  base::Ref<engine::Node> _boardContainer;
  CompletionWaves _waves;

  ui::GameThemeManager* _themes = nullptr;  // outlives all scenes
  BoardModel* _model = nullptr;
  std::unique_ptr<BoardCells> _cells;
  std::optional<BoardLines> _lines;
  base::Vec2 _cellSize;
  std::optional<int> _numberFirstInputNumber;
  bool _isPaused = false;
  bool _isInit = false;
  base::Scope _subscriptions;
};

}  // namespace game
