// A toast: a card with a title and a description that slides in from the top of the screen. The caller
// decides when to hide it.
//
//   toast.OnInit({.TitleText = "You are offline", .OnClickEvent = [this] { Hide(); }});
//   toast.OnSubscribe();
//   toast.PlayShow();
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Image;
class OpacityGroup;
class Text;
}  // namespace engine

namespace ui {

struct ToastControllerSettings {
  // Colours that replace those of the toast's layout.
  struct Colors {
    base::Colour Background, BackgroundIcon, IconOffline, Title, Description, CloseButtonBackground,
        CloseButtonCrossIcon;
    static Colors FromTheme();
  };
  // Pass both strings through ToDisplayText first, or else Arabic text is displayed incorrectly.
  std::string TitleText;
  std::string DescriptionText;
  std::function<void()> OnClickEvent;  // called when the player taps the close button
  std::optional<Colors> OverrideColors;
};

class ToastController final : public engine::Component {
 public:
  static constexpr float AnimationOffset = 142;
  static constexpr float Duration = 0.3f;

  // Fields: group, background, iconBackground, icon, closeButton, closeBackground, closeIcon, title,
  // description, tabletWidth, titleMinHeight, minimalHeight, spaceBefore, spaceBetween, spaceAfter
  void Describe(engine::Fields& fields) override;

  // Call this before showing the toast. The toast will slide to the node's current position.
  void OnInit(ToastControllerSettings settings);
  void OnSubscribe();
  void OnUnsubscribe() { _closeSubscription.Dispose(); }
  void PlayShow(std::function<void()> onComplete = {}, bool needAnimation = true);
  void PlayHide(std::function<void()> onComplete = {}, bool needAnimation = true);
  void OnUnload() { CancelAnimation(); }
  void OnOrientationChanged();
  void OnLanguageChange(std::string title, std::string description);

 private:
  void ConfigureColors();
  void ConfigureText();
  void ConfigureLayoutWidth();
  void ConfigureLayoutHeight();
  void OnCloseClick();
  void CancelAnimation();
  engine::Sequence MoveAndFadeTo(base::Vec2 targetPosition, float alpha);

  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _iconOfflineBackground;
  base::Ref<engine::Image> _iconOffline;
  base::Ref<VardButton> _closeButton;
  base::Ref<engine::Image> _buttonCloseBackground;
  base::Ref<engine::Image> _iconClose;
  base::Ref<engine::Text> _title;
  base::Ref<engine::Text> _description;
  float _tabletContentWidth = 355;
  float _titleMinHeight = 22;
  float _minimalHeight = 90;
  float _spaceBeforeTexts = 12;
  float _spaceBetweenTexts = 4;
  float _spaceAfterTexts = 12;

  ToastControllerSettings _settings;
  base::Vec2 _startAnchoredPosition;
  engine::Sequence _animation;
  base::Subscription _closeSubscription;
};

}  // namespace ui
