#include "menu/win/win_game_field_root.h"

#include <cmath>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "game/core/board/i_board_view.h"
#include "game/screen/board/i_board_window.h"
#include "menu/win/win_screen_content.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/transitions/window_transitions.h"

namespace menu {

namespace {
constexpr float FrameWidthFraction = 1.0f / 26;  // on each side, as a fraction of the frame's size
constexpr float FrameRadiusFraction = 0.075f;    // as a fraction of the frame's size
// In seconds. The win screen's background takes the same time to appear.
constexpr float MoveDuration = 0.6f;
constexpr int OrderWhileMoving = 9;     // above everything in the game screen
constexpr int OrderBehindContent = -2;  // below the background of the win screen
constexpr float ScreenMargin = 8;

base::Rect WorldBounds(const engine::Node& node) {
  const auto corners = node.WorldCorners();
  return base::Rect::FromCorners(corners[0], corners[2]);
}

// Returns the distances between the edges of `inner` and those of `outer`.
base::Insets GetInsets(const base::Rect& outer, const base::Rect& inner) {
  return {inner.x - outer.x, outer.Max().x - inner.Max().x, outer.Max().y - inner.Max().y, inner.y - outer.y};
}

void SetInsets(engine::Node& node, const base::Insets& insets) {
  node.SetLowerLeftOffset({insets.left, insets.bottom});
  node.SetUpperRightOffset({-insets.right, -insets.top});
}
}  // namespace

// --- when the level is won

void WinGameFieldRoot::Describe(engine::Fields& fields) {
  fields("frame", _fieldRect);
  fields("paper", _frameFieldImage);
  fields("shadow", _shadow);
  fields("light", _light);
  fields("place", _winFieldPlace);
  fields("picture", _winGameFieldTemplate);
  fields("gameRadius", _initialCornerRadius);
}

// Returns the area of the board, plus one pixel on each side for rounding, or std::nullopt if there is no
// game window.
std::optional<base::Rect> WinGameFieldRoot::GetAreaToCapture() const {
  const auto* window = core::ProjectContext::GetInstance<game::IBoardWindow>();
  if (!window) return std::nullopt;
  const base::Rect boardArea = WorldBounds(window->GameArea());
  const float pixel = engine().GetRenderer().PixelSize();
  return base::Rect::FromCorners(boardArea.Min() - base::Vec2{pixel, pixel},
                                 boardArea.Max() + base::Vec2{pixel, pixel});
}

// Takes a screenshot at the screen's resolution, so that it looks exactly like the board.
void WinGameFieldRoot::CaptureWinSnapshot(game::IBoardView& board) {
  ClearResultTexture();
  const auto areaToCapture = GetAreaToCapture();
  auto* boardComponent = dynamic_cast<engine::Component*>(&board);
  if (!areaToCapture || !boardComponent) return;
  const auto& palette = core::ProjectContext::Get<ui::GameThemeManager>().CurrentThemePalette();
  engine::Node* const boardNode = &boardComponent->node();
  const auto [boardPicture, capturedArea] = engine().GetRenderer().DrawScreenToPicture(
      {&boardNode, 1}, *areaToCapture, palette.Board.CellsColors.Default);
  _winResult = boardPicture;
  const base::Rect boardArea = WorldBounds(core::ProjectContext::Get<game::IBoardWindow>().GameArea());
  _captureMargins = GetInsets(capturedArea, boardArea);
}

// Sizes the frame so that the picture in it covers the board exactly.
void WinGameFieldRoot::PlaceFrameAroundBoard(const base::Rect& boardArea) {
  const base::Vec2 lowerLeft = boardArea.Min() - base::Vec2{_captureMargins.left, _captureMargins.bottom};
  const base::Vec2 upperRight = boardArea.Max() + base::Vec2{_captureMargins.right, _captureMargins.top};
  const float worldScale = std::abs(node().WorldScale().y);
  const base::Vec2 pictureSize = (upperRight - lowerLeft) / worldScale;
  const float frameSize = std::max(pictureSize.x, pictureSize.y) / (1 - 2 * FrameWidthFraction);

  engine::Node& frame = *_fieldRect;
  frame.SetActive(true);
  frame.SetParent(&node());
  frame.SetScale(1);
  frame.SetSize({frameSize, frameSize});
  frame.SetWorldPosition((lowerLeft + upperRight) / 2);
  _winFieldPlace->SetSize(pictureSize);
}

void WinGameFieldRoot::OnBeforeWinAnimationInGameScreen(engine::Node& gameArea) {
  PlaceFrameAroundBoard(WorldBounds(gameArea));
  const auto* contentResolver = core::ProjectContext::GetInstance<WinScreenMainContentResolver>();
  const bool isReplacedByOtherContent = contentResolver && !contentResolver->NeedAnimateLevelPreview();
  _fieldRect->SetOrder(isReplacedByOtherContent ? OrderBehindContent : OrderWhileMoving);

  // The frame contains a screenshot that replaces the board. At first, the frame's background covers the same
  // area as the board's background, so that the player doesn't notice the change.
  const engine::Node& boardBackground = gameArea.Parent() ? *gameArea.Parent() : gameArea;
  _initialImageInsets = GetInsets(_fieldRect->LocalRect(), boardBackground.BoundsIn(*_fieldRect));
  constexpr float InitialProgress = 0;
  MorphBackgroundIntoFrame(InitialProgress);
  SetWinGameField();
}

void WinGameFieldRoot::SetWinGameField() {
  if (!_winResult) return;
  if (_winGameField) _winGameField->node().Destroy();
  _winGameField = _winGameFieldTemplate.Make<WinGameField>(*_winFieldPlace);
  _winGameField->Init(*_winFieldPlace, *_winResult);
  _winGameField->Show(false);
}

// --- on the win screen

float WinGameFieldRoot::GetFieldSize() const {
  return std::min(_fieldRect->Size().x, _fieldRect->Size().y);
}

base::Vec2 WinGameFieldRoot::GetScaleParent(float height) const {
  const float scale = GetFieldSize() / height;
  return {scale, scale};
}

void WinGameFieldRoot::OnBeforeWinAnimationInWinScreen(engine::Node& previewParent) {
  FitInto(previewParent);
  engine::Animate(*this, 0, 1, MoveDuration, [this](float progress) {
    MorphBackgroundIntoFrame(progress);
  }).SetEase(ui::AnimationCurves::DefaultCurve);
}

void WinGameFieldRoot::FitInto(engine::Node& previewParent) {
  engine::Node& frame = *_fieldRect;
  frame.SetParent(&previewParent, engine::KeepTransform::World);
  if (previewParent.Size().y > 0) frame.SetScale(previewParent.Size().y / GetFieldSize());
  // In Arabic, `previewParent` is mirrored. The screenshot must not be, so it compensates for this.
  if (_winGameField) _winGameField->AttachInParent(*_winFieldPlace);
}

void WinGameFieldRoot::MorphBackgroundIntoFrame(float progress) {
  if (!_frameFieldImage) return;
  const float remaining = 1 - progress;
  const base::Insets& initialInsets = _initialImageInsets;
  SetInsets(*_frameFieldImage->node().Parent(),  // the parent also contains the shadow
            {initialInsets.left * remaining, initialInsets.right * remaining, initialInsets.top * remaining,
             initialInsets.bottom * remaining});
  const float frameRadius = GetFieldSize() * FrameRadiusFraction;
  _frameFieldImage->SetRadius(base::Lerp(_initialCornerRadius.Value(), frameRadius, progress));
  _shadow->SetAlpha(remaining);
  _light->node().Get<engine::Image>()->SetRadius(frameRadius);
  _light->SetAlpha(progress);
}

void WinGameFieldRoot::OnAfterWinAnimationInWinScreen(int sortOrder) {
  if (_fieldRect) _fieldRect->SetOrder(sortOrder);
  if (_winGameField) _winGameField->AttachInParent(*_winFieldPlace);
  OnAnimationDone.Invoke();
  OnAnimationDone.UnsubscribeAll();
}

base::Vec2 WinGameFieldRoot::GetPreviewScale() const {
  const float availableWidth = node().Size().x - 2 * ScreenMargin;
  const float scale = GetFieldSize() < availableWidth ? 1 : availableWidth / GetFieldSize();
  return {scale, scale};
}

game::WinScreenWidgets WinGameFieldRoot::GetAllWidgetsWrappers() const {
  return _widgetsListProvider.GetAllWidgetsWrappers();
}

}  // namespace menu
