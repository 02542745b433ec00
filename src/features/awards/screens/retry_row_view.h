// Shown on a tab if its awards aren't available: a loading animation, or an explanation with a retry button.
#pragma once

#include "engine/text/text.h"
#include "features/awards/screens/awards_gallery.h"
#include "ui/controls/vard_button.h"

namespace awards {

class RetryRowView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: block, spinner, title, description, button
  void OnCreate() override;

  // Shows the row, or updates it. The first call also requests the awards. Later calls don't, because a tab
  // that stays empty would otherwise request them forever.
  void SetupView();
  void Hide();
  void Reset();  // hides the row. The next call of SetupView() then requests the awards again.
  base::Signal<> UpdateRequested;  // the tab may now have awards to show

 private:
  enum class State { Loading, Error, Offline };

  void UpdateTabWhenAwardsArrive();
  void ShowState(State state);
  void RequestAwards();
  void OnCatalogUpdated(bool isSuccess);
  void OnRetryButtonClick();

  const AwardsGallery* const _gallery = AwardsGallery::Instance();
  base::Ref<engine::Node> _retryContent;
  base::Ref<engine::Node> _loaderContent;
  base::Ref<engine::Text> _title;
  base::Ref<engine::Text> _description;
  base::Ref<ui::VardButton> _retryButton;
  bool _mayRequestAwards = true;
  base::Scope _subscriptionsUntilHidden;
};

}  // namespace awards
