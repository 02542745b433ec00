// The "How to play" window. Its done button also closes the options window below it.
#pragma once

#include "features/tutorial/screens/how_to_play_content.h"
#include "menu/features.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace tutorial {

// Pairs a view that owns the list of tutorials with a controller that reacts to it. Listening is
// split in two: the list listens to its own buttons, and the controller listens to the signals of
// the list. Each half is released in its own OnUnsubscribe.
class HowToPlayWindowView final : public ui::BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: content
  // Dereferences without a check, so the layout must provide the "content" field.
  HowToPlayContent& Content() const { return *_howToPlayContent; }

 protected:
  void OnUnsubscribe() override { _howToPlayContent->OnUnsubscribe(); }

 private:
  base::Ref<HowToPlayContent> _howToPlayContent;
};

class HowToPlayWindowController final : public ui::AbstractWindowController<HowToPlayWindowView>,
                                        public ui::IOpen<menu::HowToPlayWindowModel> {
 public:
  std::string ScreenId() const override;
  void Open(menu::HowToPlayWindowModel model) override;
  bool OnBackKey() override {
    // Takes the same path as the back button, so the key sends the same analytics.
    OnBackButton();
    return true;
  }

 protected:
  void OnShow(bool playAnimation, ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _subscriptions.Clear(); }

 private:
  void BaseWindowActionHandler(HowToPlayBaseActionType type);
  void OnDoneButton();
  void OnBackButton();

  menu::HowToPlayWindowModel _model;
  base::Scope _subscriptions;
};

}  // namespace tutorial
