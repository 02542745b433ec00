// Windows that cover the screen with a loading indicator and a back button while something is loaded.
#pragma once

#include <optional>

#include "engine/scene/fields.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window_controller.h"
#include "ui/windows/window_view_controller.h"

namespace ui {

struct VardLoadingScreenData {
  Action OnBackButtonClick;  // called when the player taps the back button or presses the back key
  Action OnClose;
  std::string ScreenId = "vard_loading_screen";
  std::optional<int> SortingOrder;  // drawing order of the screen's node
  // If false, the back button only calls OnBackButtonClick, and the screen stays open.
  bool NeedBackInvokeOnBackButtonClick = true;
};

class VardLoadingScreenView final : public AbstractWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: back; plus those of AbstractWindowView
  void OnSubscribe(Action onBack) { _backSubscription = _backButton->Subscribe(std::move(onBack)); }

 protected:
  void OnUnsubscribe() override { _backSubscription.Dispose(); }

 private:
  base::Ref<VardButton> _backButton;
  base::Subscription _backSubscription;
};

class VardLoadingScreenController final : public AbstractWindowController<VardLoadingScreenView>,
                                          public IOpen<VardLoadingScreenData> {
 public:
  std::string ScreenId() const override { return _data ? _data->ScreenId : VardLoadingScreenData{}.ScreenId; }
  void Open(VardLoadingScreenData data) override;
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;
  void OnHide(bool playAnimation, Action onComplete) override;

 private:
  std::optional<VardLoadingScreenData> _data;
};

// A loading screen without settings. Open() only takes a callback, which is called when the screen closes.
class LoadingScreen final : public AbstractWindowViewController, public IOpen<Action> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: back; plus those of AbstractWindowViewController
  std::string ScreenId() const override { return "loading_screen"; }
  void Open(Action screenClosed) override { _screenClosed = std::move(screenClosed); }
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;
  void OnUnsubscribe() override { _backSubscription.Dispose(); }
  void HideLogic(Action onComplete) override;

 private:
  base::Ref<VardButton> _backButton;
  Action _screenClosed;
  base::Subscription _backSubscription;
};

}  // namespace ui
