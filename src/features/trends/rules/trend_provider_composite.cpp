#include "features/trends/rules/trend_provider_composite.h"

#include <algorithm>
#include <set>

namespace trends {

std::span<ITrendsProvider* const> TrendProviderComposite::ListOf(const GameKind& kind) const {
  const auto found = _lists.find(kind.GameType);
  return found == _lists.end() ? std::span<ITrendsProvider* const>() : found->second;
}

TrendType TrendProviderComposite::LastShown(const GameKind& kind) const {
  return _store.GetValue(TrendsDataKeys::GetLastTrendKey(kind), TrendType::None);
}

std::optional<TrendDataModel> TrendProviderComposite::TryGetCurrentTrend(const GameKind& kind) {
  const TrendType last = LastShown(kind);
  for (ITrendsProvider* provider : ListOf(kind)) {
    if (_chosen) break;
    if (provider->TrendType() != last || provider->RepeatableTrend())
      _chosen = provider->TryGetCurrentTrend(kind);
  }
  return _chosen;
}

std::vector<TrendDataModel> TrendProviderComposite::GetAllTrends(const GameKind& kind) const {
  const TrendType last = LastShown(kind);
  std::vector<TrendDataModel> all;
  for (ITrendsProvider* provider : ListOf(kind)) {
    if (provider->TrendType() == last) continue;
    if (auto model = provider->TryGetCurrentTrend(kind)) all.push_back(*std::move(model));
  }
  return all;
}

void TrendProviderComposite::SetLastSelectedTrend(const GameKind& kind, TrendType type) {
  _store.SetValue(TrendsDataKeys::GetLastTrendKey(kind), type);
}

void TrendProviderComposite::ClearData() {
  std::set<ITrendsProvider*> cleared;
  for (const auto& [gameType, providers] : _lists)
    for (ITrendsProvider* provider : providers)
      if (cleared.insert(provider).second) provider->ClearData();
  ForEveryKind([this](const GameKind& kind) { _store.Delete(TrendsDataKeys::GetLastTrendKey(kind)); });
}

void TrendProviderComposite::OnEvent(const game::TrendRawData& event) {
  if (event.DataType == game::TrendDataType::StartGame) _chosen.reset();
}

void TrendEventObserver::AddListener(ITrendEventListener& listener) {
  if (std::ranges::count(_listeners, &listener) == 0) _listeners.push_back(&listener);
}

void TrendEventObserver::OnEvent(const game::TrendRawData& event) {
  for (ITrendEventListener* listener : _listeners) listener->OnEvent(event);
}

}  // namespace trends
