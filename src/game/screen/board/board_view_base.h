// The board of a running level on the screen. It lays out a cell for each cell of the level and the lines
// between them, and keeps them as the model, the theme, the digit style and the player's settings say.
//
// The layers above add what the board does in its window: board_view_zoomable.h fits and magnifies it,
// board_view_interactable.h hears the fingers, classic_like_board_view.h draws boxes. A variant (see
// variants/) derives from the highest that fits and adds to CreateBoard().
#pragma once

#include "base/scope.h"
#include "engine/draw/line.h"
#include "engine/scene/layout.h"
#include "game/screen/board/board_cells.h"
#include "game/screen/board/completion_waves.h"
#include "ui/themes/game_theme_manager.h"

namespace game {

// Between two corners of cells; (0, 0) is the upper left one of the board.
struct GridLine {
  base::Ref<engine::Line> Line;
  base::Vec2 From;
  base::Vec2 To;
};

class BoardViewBase : public engine::Component, public IBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // cell, container, waves
  void OnDestroy() override { UnInitialize(); }

  BoardCells& Cells() override;  // those of the game shown last
  const BoardCells& Cells() const { return *_cells; }

  // Builds the board from scratch.
  void Initialize(BoardModel& model) override;
  // Stops listening; the board stays as it is.
  void UnInitialize() override;
  bool IsInit() const { return _isInit; }

  bool IsPaused() const override { return _isPaused; }
  void SetIsPaused(bool isPaused) override;
  void MockPauseState(bool isPaused) override { _isPaused = isPaused; }
  std::optional<int> NumberFirstInputNumber() const override { return _numberFirstInputNumber; }
  void SetNumberFirstInputNumber(std::optional<int> number) override { _numberFirstInputNumber = number; }

  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void AnimateFullBoard(CellPosition start) override { _waves.PlayBoard(*_cells, start); }
  void Animate(const CellChangedMeta& meta) { _waves.Play(*_cells, meta); }

  // For what a variant highlights beside its cells, in this order.
  virtual void OnAreaHighlighted(const BoardZones::Zone& /*area*/) {}
  virtual void OnSameNumber(int /*index*/) {}
  // The selection has moved to this cell, or is gone.
  virtual void OnSelected(const Cell* /*cell*/) {}

 protected:
  virtual HighlightRules Highlighting() const { return {}; }
  virtual base::Colour BoldLineColour() const { return Palette().Board.CellsColors.Border; }
  virtual void CreateBoard(const LevelConfig& config);
  virtual void ChangeTheme(const ui::IPalette& palette);

  BoardModel& Model() const { return *_model; }
  const ui::IPalette& Palette() const { return _themes->CurrentThemePalette(); }
  engine::Node& Container() const { return *_boardContainer; }
  base::Vec2 CellSize() const { return _cellSize; }
  const CompletionWaves& Waves() const { return _waves; }
  void AddBoldLine(base::Vec2 from, base::Vec2 to);
  const std::vector<GridLine>& ThinLines() const { return _thinLines; }
  const std::vector<GridLine>& BoldLines() const { return _boldLines; }

 private:
  void CreateCells(const LevelConfig& config);
  GridLine MakeLine(base::Vec2 from, base::Vec2 to, int order) const;
  void ChangeStyle(int style);

  engine::Template _cellTemplate;
  base::Ref<engine::Node> _boardContainer;
  CompletionWaves _waves;

  ui::IThemeManager* _themes = nullptr;  // outlives every scene
  BoardModel* _model = nullptr;
  std::unique_ptr<BoardCells> _cells;
  std::vector<GridLine> _thinLines;
  std::vector<GridLine> _boldLines;
  base::Vec2 _cellSize;
  std::optional<int> _numberFirstInputNumber;
  bool _isPaused = false;
  bool _isInit = false;
  base::Scope _subscriptions;
};

}  // namespace game
