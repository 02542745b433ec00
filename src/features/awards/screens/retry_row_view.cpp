#include "features/awards/screens/retry_row_view.h"

#include "features/awards/awards_analytics.h"
#include "features/awards/sync/awards_meta_manager.h"

namespace awards {

void RetryRowView::Describe(engine::Fields& fields) {
  fields("block", _retryContent);
  fields("spinner", _loaderContent);
  fields("title", _title);
  fields("description", _description);
  fields("button", _retryButton);
}

void RetryRowView::OnCreate() {
  Listen(_retryButton->Clicked, [this] { OnRetryButtonClick(); });
}

void RetryRowView::SetupView() {
  AwardsManager& manager = _gallery->Manager();
  node().SetActive(true);
  if (!_subscriptionsUntilHidden.HasSubscriptions()) UpdateTabWhenAwardsArrive();
  const bool mayRequest = std::exchange(_mayRequestAwards, false);
  if (_gallery->IsOffline()) return ShowState(State::Offline);
  // This row is only shown if the tab has no awards. Unless the first catalogue is still loading, this is an
  // error.
  const bool isCatalogueLoading = manager.MetaManager().IsUpdating();
  const bool isFirstCatalogueLoading = isCatalogueLoading && !manager.IsCatalogDownloaded();
  ShowState(isFirstCatalogueLoading ? State::Loading : State::Error);
  if (mayRequest && !isCatalogueLoading) RequestAwards();
}

void RetryRowView::UpdateTabWhenAwardsArrive() {
  AwardsManager& manager = _gallery->Manager();
  _subscriptionsUntilHidden.Listen(manager.OnCatalogUpdated,
                                   [this](bool isSuccess) { OnCatalogUpdated(isSuccess); });
  // Cups may arrive later than the catalogue. Wait one frame before updating the tab, because a new cup's
  // progress is set after this signal.
  const auto updateInNextFrame = [this] {
    After(0, _subscriptionsUntilHidden.WhileAlive([this] { UpdateRequested.Invoke(); }));
  };
  _subscriptionsUntilHidden.Listen(manager.AwardsCountChanged, updateInNextFrame);
}

void RetryRowView::Hide() {
  _subscriptionsUntilHidden.Dispose();
  node().SetActive(false);
}

void RetryRowView::Reset() {
  Hide();
  _mayRequestAwards = true;
}

void RetryRowView::ShowState(State state) {
  const AwardTexts& texts = _gallery->Texts();
  _title->SetText(texts.GetLocalizedRetryTitle(state == State::Offline));
  _description->SetText(texts.GetLocalizedRetryDescription(state == State::Offline));
  _retryContent->SetActive(state != State::Loading);
  _loaderContent->SetActive(state == State::Loading);
}

void RetryRowView::RequestAwards() {
  AwardsManager& manager = _gallery->Manager();
  manager.MetaManager().UpdateAwardsCatalog();
  manager.ShowChallengesAwardsRetry();
}

void RetryRowView::OnCatalogUpdated(bool isSuccess) {
  if (isSuccess) return UpdateRequested.Invoke();
  ShowState(_gallery->IsOffline() ? State::Offline : State::Error);
}

void RetryRowView::OnRetryButtonClick() {
  if (_gallery->Manager().MetaManager().IsUpdating()) return;
  const bool isCatalogueAvailable = _gallery->Manager().IsCatalogDownloaded();
  // If there is a catalogue, the tab may already have awards to show, so don't request them yet. SetupView()
  // does this if the tab is still empty after the update below.
  _mayRequestAwards = isCatalogueAvailable;
  if (!isCatalogueAvailable) {
    RequestAwards();
    Analytics::Action(AwardsActions::retry);
  }
  _gallery->PlayClick();
  UpdateRequested.Invoke();
}

}  // namespace awards
