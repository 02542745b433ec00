// What covers the screen while something is fetched: a spinner and a back button.
#pragma once

#include <optional>

#include "engine/scene/fields.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window_controller.h"
#include "ui/windows/window_view_controller.h"

namespace ui {

struct VardLoadingScreenData {
  Action OnBackButtonClick;  // after it has gone back
  Action OnClose;
  std::string ScreenId = "vard_loading_screen";
  std::optional<int> SortingOrder;  // where it lies among all windows, if not above those of its manager
  bool NeedBackInvokeOnBackButtonClick = true;  // else it stays open and only tells
};

class VardLoadingScreenView final : public AbstractWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // back
  void OnSubscribe(Action onBack) { _onBack = _backButton->Subscribe(std::move(onBack)); }

 protected:
  void OnUnsubscribe() override { _onBack.Dispose(); }

 private:
  base::Ref<VardButton> _backButton;
  base::Subscription _onBack;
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

// The same in one piece, opened with what happens when it closes.
class LoadingScreen final : public AbstractWindowViewController, public IOpen<Action> {
 public:
  void Describe(engine::Fields& fields) override;  // back
  std::string ScreenId() const override { return "loading_screen"; }
  void Open(Action screenClosed) override { _screenClosed = std::move(screenClosed); }
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;
  void OnUnsubscribe() override { _onBack.Dispose(); }
  void HideLogic(Action onComplete) override;

 private:
  base::Ref<VardButton> _backButton;
  Action _screenClosed;
  base::Subscription _onBack;
};

}  // namespace ui
