// Asks the player whether to continue a saved game or to start a new one. Appears at the bottom of phones,
// and in a speech bubble next to the pressed button on tablets.
//
//   ClientActionSheetSettings sheet{.NewGameAction = restart, .ContinueAction = resume, .TargetRect = play};
//   windows.Open<ClientActionSheetController>(std::move(sheet), AsPopup);
#pragma once

#include <optional>
#include <vector>

#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace engine {
class Graphic;
class OpacityGroup;
}  // namespace engine

namespace ui {

class SafeAreaContent;

// Custom colours, for example to match an event.
struct EventActionSheetData {
  base::Colour TextDefault;
  base::Colour TextDisabled;
  base::Colour SheetBackground;
  base::Colour BackgroundPressed;
  base::Colour Separator;
};

struct ClientActionSheetSettings {
  Action NewGameAction;  // like ContinueAction, called when the sheet starts to close
  Action ContinueAction;
  Action ClosedAction;  // called after the sheet has closed, whatever the player chose
  bool OpenPreviousScreen = true;
  base::Ref<engine::Node> TargetRect;  // the bubble points at this node; only used on tablets
  float OffsetY = 0;                   // distance from the centre of the target to the tip of the arrow
  std::optional<EventActionSheetData> ColorData;
  platform::StatusBarStyle StatusBarStyle = platform::StatusBarStyle::Default;
};

class ClientActionSheetView final : public BaseWindowView, public IShowAnimation, public IHideAnimation {
 public:
  // Fields:
  //   newGame, continue, cancel: buttons
  //   beside: the button around the sheet, which closes it
  //   back: dims the screen
  //   safe: keeps the sheet clear of system bars
  //   content: the sheet itself
  //   shadow, arrow: the parts of the sheet that are only shown if it is a speech bubble
  //   ground, separator, text: lists of the graphics that get the colours with these names
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnOrientationChanged(VardScreenOrientation orientation) override;
  void PlayShow(Action showLogic, Action onComplete) override;
  void PlayHide(Action hideLogic, Action onComplete) override;

  void Configure(const ClientActionSheetSettings& settings);  // called each time the sheet opens
  void Subscribe(Action onNewGame, Action onContinue, const Action& onCancel);
  using BaseWindowView::Subscribe;

 protected:
  void OnThemeChanged(const Palette& palette) override;
  void ShowLogic(Action onComplete) override;
  void HideLogic(Action onComplete) override;

 private:
  struct Colours {
    base::Colour background, separator, buttonNormal, buttonPressed, text;
  };
  struct Parts {
    base::Ref<VardButton> newGame, resume, cancel, outsideArea;
    base::Ref<engine::Graphic> dimming;
    base::Ref<SafeAreaContent> safeArea;
    base::Ref<engine::OpacityGroup> content;
    base::Ref<engine::Node> shadow, arrow;
    std::vector<base::Ref<engine::Graphic>> backgrounds, separators, texts;
  };

  void ApplyColours();
  void UpdatePosition();
  void CalculateEdgePosition();
  void CalculateBubblePosition();
  bool FitsBelowNavigationBar(float bubbleBottom) const;
  void PointArrowAt(float targetX, bool isBubbleAbove);
  engine::Routine UpdatePositionAfterRotation();

  Parts _parts;
  Colours _themeColours;
  std::optional<Colours> _customColours;
  base::Ref<engine::Node> _target;
  float _offsetY = 0;
  bool _isBubble = false;
  base::Vec2 _shownPosition;
  base::Vec2 _hiddenPosition;
  engine::Sequence _animation;
};

class ClientActionSheetController final : public AbstractWindowController<ClientActionSheetView>,
                                          public IOpen<ClientActionSheetSettings>,
                                          public IStatusBarChangeable {
 public:
  std::string ScreenId() const override;
  void Open(ClientActionSheetSettings settings) override;
  StatusBarStyle GetStatusBarStyle() const override { return _settings.StatusBarStyle; }
  bool OnBackKey() override {
    CloseAndRun({});
    return true;
  }

 protected:
  void OnSubscribe() override;
  void OnHide(bool playAnimation, Action onComplete) override;

 private:
  void CloseAndRun(Action action);

  ClientActionSheetSettings _settings;
};

}  // namespace ui
