#include "ui/controls/toast_controller.h"

#include "core/device/screen_utils.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "ui/themes/theme_manager.h"

namespace ui {

namespace {
constexpr base::Curve Ease{0.64f, 0.04f, 0.35f, 1};
constexpr base::Vec2 Above{0, ToastController::AnimationOffset};
constexpr float TabletHeight = 70;  // height before the texts have been measured
}  // namespace

ToastControllerSettings::Colors ToastControllerSettings::Colors::FromTheme() {
  const auto of = [](std::string_view key) {
    return ThemeManager::GetColorStatic(key).value_or(base::Colour{});
  };
  return {.Background = of("toast_background"),
          .BackgroundIcon = of("toast_offline_icon_background"),
          .IconOffline = of("toast_offline_icon"),
          .Title = of("toast_title_text"),
          .Description = of("toast_description_text"),
          .CloseButtonBackground = of("toast_cross_icon_background"),
          .CloseButtonCrossIcon = of("toast_cross_icon")};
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
  StopAtRest();
  _settings = std::move(settings);
  _startAnchoredPosition = node().Position();
}

void ToastController::OnSubscribe() {
  _onClose = _closeButton->Subscribe([this] { OnCloseClick(); });
}

void ToastController::OnCloseClick() {
  // Call a copy, because the callback may replace the settings.
  if (const auto onClick = _settings.OnClickEvent) onClick();
}

// --- animation

void ToastController::StopAtRest() {
  if (!_moving.IsActive()) return;
  _moving.Kill();
  node().SetPosition(_startAnchoredPosition);
}

engine::Sequence ToastController::Move(base::Vec2 to, float alpha) {
  _moving.Kill();
  _moving = engine::MakeSequence(*this);
  _moving.Append(engine::MoveTo(node(), to, Duration).SetEase(Ease))
      .Join(engine::FadeTo(*_canvasGroup, alpha, Duration).SetEase(Ease));
  return _moving;
}

void ToastController::PlayShow(std::function<void()> onComplete, bool needAnimation) {
  node().SetActive(true);
  ConfigureLayoutWidth();
  ConfigureText();
  ConfigureLayoutHeight();
  ConfigureColors();
  _moving.Kill();
  node().SetPosition(_startAnchoredPosition + (needAnimation ? Above : base::Vec2{}));
  _canvasGroup->SetAlpha(needAnimation ? 0 : 1);
  if (needAnimation)
    Move(_startAnchoredPosition, 1).OnComplete(std::move(onComplete));
  else if (onComplete)
    onComplete();
}

void ToastController::PlayHide(std::function<void()> onComplete, bool needAnimation) {
  const auto hide = [this, onComplete = std::move(onComplete)] {
    _moving = {};
    node().SetPosition(_startAnchoredPosition);
    if (onComplete) onComplete();
    // Keep the node active if the callback has already started to show another message.
    if (!_moving.IsActive() && _canvasGroup->Alpha() == 0) node().SetActive(false);
  };
  if (needAnimation) {
    Move(_startAnchoredPosition + Above, 0).OnComplete(hide);
    return;
  }
  _moving.Kill();
  _canvasGroup->SetAlpha(0);
  hide();
}

// --- content

void ToastController::OnOrientationChanged() {
  ConfigureText();
  ConfigureLayoutWidth();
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
  node().SetSize({_tabletContentWidth, TabletHeight});
}

void ToastController::ConfigureLayoutHeight() {
  const float title = std::max(_title->PreferredHeight(), _titleMinHeight);
  const float description = _description->PreferredHeight();
  const float above = title + _spaceBeforeTexts + _spaceBetweenTexts;
  _title->node().SetSize(engine::Axis::Vertical, title);
  _description->node().SetY(-above);
  _description->node().SetSize(engine::Axis::Vertical, description);
  node().SetSize(engine::Axis::Vertical, std::max(_minimalHeight, above + description + _spaceAfterTexts));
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
