// Asks whether a level that was begun is continued or started anew: a sheet at the lower edge, or on tablets
// a bubble at the button that was pressed.
//
//   ClientActionSheetSettings sheet{.NewGameAction = restart, .ContinueAction = resume, .TargetRect = play};
//   windows.Open<ClientActionSheetController>(std::move(sheet), /*isPopup*/ true);
#pragma once

#include <optional>
#include <vector>

#include "ui/views/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace engine {
class Graphic;
class OpacityGroup;
}  // namespace engine

namespace ui {

class SafeAreaContent;

// The colours of an event's sheet.
struct EventActionSheetData {
  base::Colour TextDefault;
  base::Colour TextDisabled;
  base::Colour SheetBackground;
  base::Colour BackgroundPressed;
  base::Colour Separator;
};

struct ClientActionSheetSettings {
  Action NewGameAction;  // a choice runs as soon as the sheet begins to close
  Action ContinueAction;
  Action ClosedAction;  // when it has gone, however it was closed
  bool OpenPreviousScreen = true;
  base::Ref<engine::Node> TargetRect;  // counts on tablets only
  float OffsetY = 0;                   // from the middle of the target to the tip of the arrow
  std::optional<EventActionSheetData> ColorData;
  platform::StatusBarStyle StatusBarStyle = platform::StatusBarStyle::Default;
};

class ClientActionSheetView final : public BaseWindowView, public IShowAnimation, public IHideAnimation {
 public:
  // newGame, continue, cancel and beside (buttons), back (dims the screen), safe, content (the sheet),
  // shadow, arrow, and the lists ground, separator, text (what takes these colours)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnOrientationChanged(VardScreenOrientation orientation) override;
  void PlayShow(Action showLogic, Action onComplete) override;
  void PlayHide(Action hideLogic, Action onComplete) override;

  void Configure(const ClientActionSheetSettings& settings);  // for each opening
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
    base::Ref<VardButton> newGame, resume, cancel, beside;
    base::Ref<engine::Graphic> back;
    base::Ref<SafeAreaContent> safe;
    base::Ref<engine::OpacityGroup> content;
    base::Ref<engine::Node> shadow, arrow;
    std::vector<base::Ref<engine::Graphic>> grounds, separators, texts;
  };

  void Paint();
  void Place();
  void PlaceAtEdge();
  void PlaceAtTarget();
  engine::Routine PlaceWhenTurned();

  Parts _parts;
  Colours _themeColours;
  std::optional<Colours> _customColours;
  base::Ref<engine::Node> _target;
  float _offsetY = 0;
  bool _isBubble = false;
  base::Vec2 _restingPosition;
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
  bool OnBackKey() override { return CloseThen({}), true; }

 protected:
  void OnSubscribe() override;
  void OnHide(bool playAnimation, Action onComplete) override;

 private:
  void CloseThen(Action choice);

  ClientActionSheetSettings _settings;
};

}  // namespace ui
