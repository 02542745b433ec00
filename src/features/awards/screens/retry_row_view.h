// Shown on a tab if its awards aren't available. It shows a loading animation, or an explanation with a
// button to try again.
#pragma once

#include "engine/text/text.h"
#include "ui/controls/vard_button.h"

namespace awards {

class RetryRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: block, spinner, title, description, button
  void OnCreate() override;

  // The catalogue is requested once each time the tab is shown, and after a tap on the button. It isn't
  // requested when a response has updated the tab, because that would never end.
  void BeginShowing() { _mayRequest = true; }
  void SetupView();
  void Hide();
  base::Signal<> UpdateWanted;  // the tab may now have awards to show

 private:
  enum class State { Loading, Error, Offline };

  void ShowState(State state);
  void RequestAwards();
  void OnCatalogUpdated(bool isSuccess);
  void OnRetryButtonClick();

  base::Ref<engine::Node> _retryContent;
  base::Ref<engine::Node> _loaderContent;
  base::Ref<engine::Text> _title;
  base::Ref<engine::Text> _description;
  base::Ref<ui::VardButton> _retryButton;
  bool _mayRequest = false;
  base::Scope _whileShown;
};

}  // namespace awards
