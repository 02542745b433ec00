// Chooses the one trend to show: the first of the game type's list that has something to say and was not the
// last one shown. Until the next game starts, everybody who asks gets that same one.
#pragma once

#include <map>
#include <vector>

#include "features/trends/rules/trend_provider.h"

namespace trends {

class TrendProviderComposite final : public ITrendsProviderBase, public ITrendEventListener {
 public:
  using Lists = std::map<base::GameType, std::vector<ITrendsProvider*>>;
  TrendProviderComposite(core::IDataProvider& store, Lists lists) : _store(store), _lists(std::move(lists)) {}

  // Stores nothing: who shows the trend says so with SetLastSelectedTrend.
  std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) override;
  std::vector<TrendDataModel> GetAllTrends(const GameKind& kind) const;  // but the type shown last
  void SetLastSelectedTrend(const GameKind& kind, TrendType type);
  void ClearData() override;
  void OnEvent(const game::TrendRawData& event) override;

 private:
  std::span<ITrendsProvider* const> ListOf(const GameKind& kind) const;
  TrendType LastShown(const GameKind& kind) const;

  core::IDataProvider& _store;
  Lists _lists;
  std::optional<TrendDataModel> _chosen;
};

// Hands each event to all its listeners, in their order. What one of them throws ends that.
class TrendEventObserver final : public game::ITrendEventObserver {
 public:
  void AddListener(ITrendEventListener& listener);  // once, however often it is added
  void OnEvent(const game::TrendRawData& event) override;

 private:
  std::vector<ITrendEventListener*> _listeners;
};

}  // namespace trends
