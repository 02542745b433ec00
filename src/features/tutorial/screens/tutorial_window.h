// The window that explains the rules of a mode.
#pragma once

#include "features/tutorial/pages/tutorial_window_content.h"
#include "menu/features.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace tutorial {

class TutorialWindowViewNew final : public ui::BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: done, back, contentHolder
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  // Replaces the previous content. If `pages` is null, only the header is visible.
  void Open(const engine::Template* pages, game::TutorialSource source, base::GameMode mode);
  void Subscribe(const ui::Action& onDone, ui::Action onBack);
  using ui::BaseWindowView::Subscribe;
  AbstractTutorialWindowContent* Content() const { return _content.Get(); }

 protected:
  void OnUnsubscribe() override;

 private:
  base::Ref<ui::VardButton> _doneButton;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<engine::Node> _contentHolder;
  base::Ref<AbstractTutorialWindowContent> _content;
};

class TutorialWindowControllerNew final : public ui::AbstractWindowController<TutorialWindowViewNew>,
                                          public ui::IOpen<menu::TutorialWindowSettings> {
 public:
  std::string ScreenId() const override;
  void Open(menu::TutorialWindowSettings settings) override;
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;

 private:
  void OnDoneButtonClick();           // the player has read or skipped the tutorial
  void OnBackButtonClick();           // returns to the previous page or window
  void OnCancelButtonClickHandler();  // returns to the previous page, or continues without the tutorial
  bool TryGoToPreviousPage() const;
  void CloseWindows();

  menu::TutorialWindowSettings _settings;
};

}  // namespace tutorial
