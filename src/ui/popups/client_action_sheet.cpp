#include "ui/popups/client_action_sheet.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_system.h"
#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"
#include "ui/controls/vard_button.h"
#include "ui/device/safe_area.h"
#include "ui/themes/palette.h"
#include "ui/views/dimming.h"
#include "ui/windows/windows_manager.h"

namespace ui {

namespace {
constexpr float ArrowOffsetY = 6.2f;
constexpr float NavigationBarHeight = 44;
constexpr float SheetMoveTime = 0.3f;
constexpr float SheetFadeTime = 0.2f;
constexpr float SheetMargin = 16;
constexpr float TabletSheetWidth = 294;
constexpr int FramesUntilTurned = 3;
}  // namespace

void ClientActionSheetView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("newGame", _parts.newGame);
  fields("continue", _parts.resume);
  fields("cancel", _parts.cancel);
  fields("beside", _parts.beside);
  fields("back", _parts.back);
  fields("safe", _parts.safe);
  fields("content", _parts.content);
  fields("shadow", _parts.shadow);
  fields("arrow", _parts.arrow);
  fields("ground", _parts.grounds);
  fields("separator", _parts.separators);
  fields("text", _parts.texts);
}

void ClientActionSheetView::OnCreate() {
  if (core::ScreenUtils::IsTablet()) {
    engine::Node& sheet = _parts.content->node();
    sheet.SetAnchors({{0.5f, 0}, {0.5f, 0}});
    sheet.SetSize(engine::Axis::Horizontal, TabletSheetWidth);
  }
  Listen(_parts.safe->Applied, [this] {
    if (!_isBubble && !_animation.IsActive()) Place();
  });
}

void ClientActionSheetView::Configure(const ClientActionSheetSettings& settings) {
  // If the sheet is still being hidden, complete that animation first.
  _animation.Complete();
  _target = settings.TargetRect;
  _offsetY = settings.OffsetY;
  _isBubble = _target && core::ScreenUtils::IsTablet();
  _parts.shadow->SetActive(_isBubble);
  _parts.arrow->SetActive(_isBubble);
  _parts.cancel->node().SetActive(!_isBubble);
  _customColours.reset();
  if (const auto& given = settings.ColorData)
    _customColours = Colours{given->SheetBackground, given->Separator, given->SheetBackground,
                             given->BackgroundPressed, given->TextDefault};
  Paint();
}

void ClientActionSheetView::Subscribe(Action onNewGame, Action onContinue, const Action& onCancel) {
  OnClick(_parts.newGame, std::move(onNewGame));
  OnClick(_parts.resume, std::move(onContinue));
  OnClick(_parts.cancel, onCancel);
  OnClick(_parts.beside, onCancel);
}

// --- colours

void ClientActionSheetView::OnThemeChanged(const Palette& palette) {
  const auto& sheet = palette.ActionSheet;
  _themeColours = {sheet.BackgroundColor, sheet.SeparatorColor, sheet.NormalColor, sheet.PressedColor,
                   palette.Settings.ControlColor};
  Paint();
}

void ClientActionSheetView::Paint() {
  const Colours colours = _customColours.value_or(_themeColours);
  for (const auto& ground : _parts.grounds) ground->SetColour(colours.background);
  for (const auto& separator : _parts.separators) separator->SetColour(colours.separator);
  for (const auto& text : _parts.texts) text->SetColour(colours.text);
  for (const auto& button : {_parts.newGame, _parts.resume, _parts.cancel})
    button->SetButtonColours(colours.buttonNormal, colours.buttonPressed);
}

// --- position

void ClientActionSheetView::Place() {
  engine::Node& sheet = _parts.content->node();
  engine::LayoutNow(sheet);
  _isBubble ? PlaceAtTarget() : PlaceAtEdge();
  sheet.SetPosition(_restingPosition);
}

void ClientActionSheetView::PlaceAtEdge() {
  const float inset = _parts.safe->BottomSafeAreaSize();
  _restingPosition = {0, inset == 0 ? SheetMargin : 0};
  _hiddenPosition = {0, -_parts.content->node().Size().y - inset};
}

// Places the bubble above the target if there is enough space below the navigation bar, and below the target
// if not.
void ClientActionSheetView::PlaceAtTarget() {
  if (!_target) return;
  engine::Node& sheet = _parts.content->node();
  const engine::Node& area = *sheet.Parent();
  const base::Rect areaRect = area.LocalRect();
  const base::Vec2 target = _target->BoundsIn(area).Center();
  const float height = sheet.Size().y;
  const float arrow = _parts.arrow->Size().y;

  float y = target.y + _offsetY;
  const bool isAbove = node().BoundsIn(area).Max().y - NavigationBarHeight > height + y + arrow;
  if (!isAbove) y = target.y - _offsetY / 2 - height - arrow;
  const float direction = isAbove ? 1.0f : -1.0f;
  const float largestOffset = std::max((areaRect.width - sheet.Size().x) / 2 - SheetMargin, 0.0f);
  const float targetX = target.x - areaRect.Center().x;
  _hiddenPosition = {std::clamp(targetX, -largestOffset, largestOffset), y - areaRect.y};
  _restingPosition = _hiddenPosition + base::Vec2{0, arrow * direction};

  const base::Vec2 edge{0.5f, isAbove ? 0.0f : 1.0f};
  _parts.arrow->SetAnchors({edge, edge});
  _parts.arrow->SetPosition({targetX - _hiddenPosition.x, -ArrowOffsetY * direction});
  _parts.arrow->SetRotation(isAbove ? 180 : 0);
}

void ClientActionSheetView::OnOrientationChanged(VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (_isBubble) Start(PlaceWhenTurned());
}

// Waits a few frames after a rotation, until the screen behind the sheet has moved the target to its new
// position.
engine::Routine ClientActionSheetView::PlaceWhenTurned() {
  co_await engine::Frames(FramesUntilTurned);
  co_await engine::Until([this] { return !_animation.IsActive(); });
  Place();
}

// --- showing and hiding

void ClientActionSheetView::ShowLogic(Action onComplete) {
  BaseWindowView::ShowLogic({});
  SetStrength(*_parts.back, _isBubble ? 0 : 1);
  _parts.content->SetAlpha(1);
  Place();
  Run(onComplete);
}

void ClientActionSheetView::HideLogic(Action onComplete) {
  _animation.Kill();
  BaseWindowView::HideLogic(std::move(onComplete));
}

void ClientActionSheetView::PlayShow(Action showLogic, Action onComplete) {
  Run(showLogic);
  SetStrength(*_parts.back, 0);
  _animation = engine::MakeSequence(*this);
  _animation
      .Append(engine::MoveTo(_parts.content->node(), _restingPosition, SheetMoveTime).From(_hiddenPosition))
      .Join(_isBubble ? engine::FadeTo(*_parts.content, 1, SheetFadeTime).From(0.0f)
                      : FadeStrength(*_parts.back, 1, SheetFadeTime))
      .SetUnscaled()
      .OnComplete(std::move(onComplete));
}

void ClientActionSheetView::PlayHide(Action hideLogic, Action onComplete) {
  _animation.Kill();
  _animation = engine::MakeSequence(*this);
  _animation.Append(engine::MoveTo(_parts.content->node(), _hiddenPosition, SheetMoveTime))
      .Join(_isBubble ? engine::FadeTo(*_parts.content, 0, SheetFadeTime)
                      : FadeStrength(*_parts.back, 0, SheetFadeTime))
      .SetUnscaled()
      .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
        Run(hideLogic);
        Run(onComplete);
      });
}

// --- ClientActionSheetController

std::string ClientActionSheetController::ScreenId() const {
  return std::string(base::WindowsId::ClientActionSheetWindow);
}

void ClientActionSheetController::Open(ClientActionSheetSettings settings) {
  View().Configure(settings);
  _settings = std::move(settings);
}

void ClientActionSheetController::CloseThen(Action choice) {
  Manager().CloseTopmost(_settings.OpenPreviousScreen);
  Run(choice);
}

void ClientActionSheetController::OnSubscribe() {
  View().Subscribe([this] { CloseThen(_settings.NewGameAction); },
                   [this] { CloseThen(_settings.ContinueAction); }, [this] { CloseThen({}); });
}

// ClosedAction is called here and not in AfterHide, because AfterHide is also called when another popup
// covers the sheet.
void ClientActionSheetController::OnHide(bool playAnimation, Action onComplete) {
  View().Hide(playAnimation, [onClosed = std::exchange(_settings.ClosedAction, nullptr),
                              onComplete = std::move(onComplete)] {
    Run(onComplete);
    Run(onClosed);
  });
}

}  // namespace ui
