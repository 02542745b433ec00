/*
 * Picks one trend per level from the ordered provider list of the game type and remembers it until
 * a StartGame event. The type saved by SetLastSelectedTrend() is skipped in the next search, which
 * is what varies the trends from level to level.
 */
#include "features/trends/rules/trend_provider_composite.h"

#include <set>

namespace trends {

std::span<ITrendsProvider* const> TrendProviderComposite::GetProviders(const GameKind& kind) const {
  const auto providers = _providersByGameType.find(kind.GameType);
  return providers == _providersByGameType.end() ? std::span<ITrendsProvider* const>() : providers->second;
}

TrendType TrendProviderComposite::GetLastShownType(const GameKind& kind) const {
  // None means that nothing was shown yet. No provider can have this type, so none is skipped.
  return _savedValues.GetValue(TrendsDataKeys::GetLastTrendKey(kind), TrendType::None);
}

std::optional<TrendDataModel> TrendProviderComposite::TryGetCurrentTrend(const GameKind& kind) {
  // SetLastSelectedTrend() makes the chosen type the last one shown, so a new search in the same
  // level would skip it and return another trend. An empty result isn't kept: the next call
  // searches again.
  if (_trendOfCurrentGame) return _trendOfCurrentGame;
  const TrendType lastShownType = GetLastShownType(kind);
  for (ITrendsProvider* provider : GetProviders(kind)) {
    const bool wouldRepeatTrend = provider->TrendType() == lastShownType && !provider->RepeatableTrend();
    if (wouldRepeatTrend) continue;
    _trendOfCurrentGame = provider->TryGetCurrentTrend(kind);
    if (_trendOfCurrentGame) break;
  }
  return _trendOfCurrentGame;
}

std::vector<TrendDataModel> TrendProviderComposite::GetAllTrends(const GameKind& kind) const {
  const TrendType lastShownType = GetLastShownType(kind);
  std::vector<TrendDataModel> trends;
  for (ITrendsProvider* provider : GetProviders(kind)) {
    if (provider->TrendType() == lastShownType) continue;
    if (auto model = provider->TryGetCurrentTrend(kind)) trends.push_back(*std::move(model));
  }
  return trends;
}

void TrendProviderComposite::SetLastSelectedTrend(const GameKind& kind, TrendType type) {
  _savedValues.SetValue(TrendsDataKeys::GetLastTrendKey(kind), type);
}

void TrendProviderComposite::ClearData() {
  std::set<ITrendsProvider*> cleared;
  // The lists of different game types can contain the same provider, so the set makes sure that
  // each one is cleared once.
  for (const auto& [gameType, providers] : _providersByGameType)
    for (ITrendsProvider* provider : providers)
      if (cleared.insert(provider).second) provider->ClearData();
  ForEachGameKind(
      [this](const GameKind& kind) { _savedValues.Delete(TrendsDataKeys::GetLastTrendKey(kind)); });
}

void TrendProviderComposite::OnEvent(const game::TrendRawData& event) {
  if (event.DataType == game::TrendDataType::StartGame) _trendOfCurrentGame.reset();
}

}  // namespace trends
