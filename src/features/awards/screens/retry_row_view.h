// What a tab shows while its awards can't be had: a spinner, or why and a button to try again.
#pragma once

#include "engine/text/text.h"
#include "ui/controls/vard_button.h"

namespace awards {

class RetryRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // block, spinner, title, description, button
  void OnCreate() override;

  // It asks for the catalogue once a showing and on a tap, never because an answer has rebuilt the tab: that
  // would go round for ever.
  void BeginShowing() { _mayAsk = true; }
  void SetupView();
  void Hide();
  base::Signal<> UpdateWanted;  // the tab may have something to show now

 private:
  enum class State { Loading, Error, Offline };

  void ShowState(State state);
  void Ask();
  void OnCatalogUpdated(bool isSuccess);
  void OnRetryButtonClick();

  base::Ref<engine::Node> _retryContent;
  base::Ref<engine::Node> _loaderContent;
  base::Ref<engine::Text> _title;
  base::Ref<engine::Text> _description;
  base::Ref<ui::VardButton> _retryButton;
  bool _mayAsk = false;
  base::Scope _whileShown;
};

}  // namespace awards
