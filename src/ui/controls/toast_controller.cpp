/*
 * Fills the toast with a message, sizes it to its texts, and slides and fades it in or out. OnInit
 * stores the message and the node's resting position, which PlayShow and PlayHide both animate
 * from or to, so it must come first. A single `_animation` is shared by both directions, and
 * starting one kills the other. Tapping the close button only runs the caller's callback; hiding
 * is up to the caller.
 */
#include "ui/controls/toast_controller.h"

#include "core/device/screen_utils.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "ui/themes/theme_manager.h"

namespace ui {

namespace {
constexpr base::Curve AnimationCurve{0.64f, 0.04f, 0.35f, 1};
constexpr base::Vec2 HiddenOffset{0, ToastController::AnimationOffset};
constexpr float InitialTabletHeight = 70;  // height before the text has been measured
}  // namespace

ToastControllerSettings::Colors ToastControllerSettings::Colors::FromTheme() {
  const auto getThemeColour = [](std::string_view key) {
    // A key that the theme lacks gives a default-constructed colour.
    return ThemeManager::GetColorStatic(key).value_or(base::Colour{});
  };
  return {.Background = getThemeColour("toast_background"),
          .BackgroundIcon = getThemeColour("toast_offline_icon_background"),
          .IconOffline = getThemeColour("toast_offline_icon"),
          .Title = getThemeColour("toast_title_text"),
          .Description = getThemeColour("toast_description_text"),
          .CloseButtonBackground = getThemeColour("toast_cross_icon_background"),
          .CloseButtonCrossIcon = getThemeColour("toast_cross_icon")};
}

void ToastController::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("background", _background);
  fields("iconBackground", _iconOfflineBackground);
  fields("icon", _iconOffline);
  fields("closeButton", _closeButton);
  fields("closeBackground", _buttonCloseBackground);
  fields("closeIcon", _iconClose);
  fields("title", _title);
  fields("description", _description);
  fields("tabletWidth", _tabletContentWidth);
  fields("titleMinHeight", _titleMinHeight);
  fields("minimalHeight", _minimalHeight);
  fields("spaceBefore", _spaceBeforeTexts);
  fields("spaceBetween", _spaceBetweenTexts);
  fields("spaceAfter", _spaceAfterTexts);
}

void ToastController::OnInit(ToastControllerSettings settings) {
  // Must precede reading the position. In the middle of a slide the node is off its resting place,
  // and that point would be stored as the new one.
  CancelAnimation();
  _settings = std::move(settings);
  _startAnchoredPosition = node().Position();
}

void ToastController::OnSubscribe() {
  _closeSubscription = _closeButton->Subscribe([this] { OnCloseClick(); });
}

void ToastController::OnCloseClick() {
  // Call a copy, because the callback may replace the settings.
  if (const auto onClick = _settings.OnClickEvent) onClick();
}

// --- animation

void ToastController::CancelAnimation() {
  // Without a running animation the node stays where it is, so OnInit can pick up a position set
  // by the layout or the caller.
  if (!_animation.IsActive()) return;
  _animation.Kill();
  node().SetPosition(_startAnchoredPosition);
}

engine::Sequence ToastController::MoveAndFadeTo(base::Vec2 targetPosition, float alpha) {
  _animation.Kill();
  _animation = engine::MakeSequence(*this);
  // Movement and fade run side by side, so the whole sequence lasts `Duration`.
  _animation.Append(engine::MoveTo(node(), targetPosition, Duration).SetEase(AnimationCurve))
      .Join(engine::FadeTo(*_canvasGroup, alpha, Duration).SetEase(AnimationCurve));
  return _animation;
}

void ToastController::PlayShow(std::function<void()> onComplete, bool needAnimation) {
  node().SetActive(true);
  // The order matters: the preferred heights depend on the text and on the width at which it
  // wraps, so the height is computed after both.
  ConfigureLayoutWidth();
  ConfigureText();
  ConfigureLayoutHeight();
  ConfigureColors();
  // Stops a hide in progress, whose completion would otherwise deactivate the toast just shown.
  _animation.Kill();
  if (needAnimation) {
    node().SetPosition(_startAnchoredPosition + HiddenOffset);
    _canvasGroup->SetAlpha(0);
    MoveAndFadeTo(_startAnchoredPosition, 1).OnComplete(std::move(onComplete));
    return;
  }
  node().SetPosition(_startAnchoredPosition);
  _canvasGroup->SetAlpha(1);
  if (onComplete) onComplete();
}

void ToastController::PlayHide(std::function<void()> onComplete, bool needAnimation) {
  const auto onHidden = [this, onComplete = std::move(onComplete)] {
    // Forgets the finished animation before the callback, so that an active one afterwards can
    // only come from a new PlayShow. One without animation is recognised by its opacity of 1.
    _animation = {};
    // The toast is invisible by now, so it can jump back. The next OnInit then reads the true
    // resting position.
    node().SetPosition(_startAnchoredPosition);
    if (onComplete) onComplete();
    // The callback may have started to show another message.
    const bool isShownAgain = _animation.IsActive() || _canvasGroup->Alpha() != 0;
    if (!isShownAgain) node().SetActive(false);
  };
  if (needAnimation) {
    MoveAndFadeTo(_startAnchoredPosition + HiddenOffset, 0).OnComplete(onHidden);
    return;
  }
  _animation.Kill();
  _canvasGroup->SetAlpha(0);
  onHidden();
}

// --- content

void ToastController::OnOrientationChanged() {
  ConfigureText();
  ConfigureLayoutWidth();
  // Comes last, because on tablets ConfigureLayoutWidth resets the height to its initial value.
  ConfigureLayoutHeight();
}

void ToastController::OnLanguageChange(std::string title, std::string description) {
  _settings.TitleText = std::move(title);
  _settings.DescriptionText = std::move(description);
  ConfigureText();
  ConfigureLayoutHeight();
}

void ToastController::ConfigureText() {
  _title->SetText(_settings.TitleText);
  _description->SetText(_settings.DescriptionText);
}

void ToastController::ConfigureLayoutWidth() {
  if (!core::ScreenUtils::IsTablet()) return;
  node().SetAnchors({{0.5f, 1}, {0.5f, 1}});
  node().SetSize({_tabletContentWidth, InitialTabletHeight});
}

// Stacks the texts and grows the card around them. With the default spacing, a title of 22 puts
// the description at 22 + 12 + 4 = 38. A description of 60 makes the card 38 + 60 + 12 = 110 high,
// while one of 18 gives 68, which is raised to the minimum of 90.
void ToastController::ConfigureLayoutHeight() {
  const float titleHeight = std::max(_title->PreferredHeight(), _titleMinHeight);
  const float descriptionHeight = _description->PreferredHeight();
  const float descriptionTop = titleHeight + _spaceBeforeTexts + _spaceBetweenTexts;
  _title->node().SetSize(engine::Axis::Vertical, titleHeight);
  _description->node().SetY(-descriptionTop);
  _description->node().SetSize(engine::Axis::Vertical, descriptionHeight);
  node().SetSize(engine::Axis::Vertical,
                 std::max(_minimalHeight, descriptionTop + descriptionHeight + _spaceAfterTexts));
}

void ToastController::ConfigureColors() {
  if (!_settings.OverrideColors) return;
  const ToastControllerSettings::Colors& colors = *_settings.OverrideColors;
  _background->SetColour(colors.Background);
  _iconOfflineBackground->SetColour(colors.BackgroundIcon);
  _iconOffline->SetColour(colors.IconOffline);
  _buttonCloseBackground->SetColour(colors.CloseButtonBackground);
  _iconClose->SetColour(colors.CloseButtonCrossIcon);
  _title->SetColour(colors.Title);
  _description->SetColour(colors.Description);
}

}  // namespace ui
