// One kind of trend: it hears the events of games, keeps what it needs of them, and may offer its line after
// a win. A kind overrides the hooks of the events that matter to it.
#pragma once

#include <functional>
#include <optional>

#include "base/text.h"
#include "core/saves/data_provider.h"
#include "features/statistics/rules/page_features.h"
#include "features/statistics/rules/statistics_utils.h"
#include "features/trends/rules/date_provider.h"
#include "features/trends/rules/trends_config.h"

namespace ui {
class LocalizationController;
}

namespace trends {

using ITrendEventListener = game::ITrendEventObserver;

class ITrendsProviderBase {
 public:
  virtual ~ITrendsProviderBase() = default;
  virtual std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) = 0;
  virtual void ClearData() = 0;  // all that it has stored
};

class ITrendsProvider : public ITrendsProviderBase {
 public:
  virtual trends::TrendType TrendType() const = 0;
  virtual bool RepeatableTrend() const { return false; }  // may follow itself
};

struct TrendServices {
  const ui::LocalizationController& Texts;
  core::IDataProvider& Store;
  const IDateProvider& Dates;
  const statistics::IUsersBeatenPercentileProvider& Percentiles;
  const TrendsConfigContainer& Config;
  // They hold the game just won.
  std::function<std::optional<statistics::StatisticsData>(const statistics::StatisticsParameters&)>
      Statistics;
  // The statistics of daily challenges are of all difficulties together.
  std::function<int(base::GameMode, base::LevelDifficulty)> DailyWins;
};

class TrendProviderBase : public ITrendsProvider, public ITrendEventListener {
 public:
  trends::TrendType TrendType() const final { return _identity.Type; }
  std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) final;
  void ClearData() override {}
  void OnEvent(const game::TrendRawData& event) final;

  bool IsGameTypeAvailable(base::GameType gameType) const { return FindConfig(gameType); }
  bool IsTrendAvailable(const game::TrendRawData& event) const;
  // With mode and difficulty where the configuration keeps them apart. The game type is no part of it.
  std::string GetDataKey(const GameKind& kind, std::string_view postfix = {}) const;

 protected:
  // Throws std::invalid_argument when the configuration lacks this type. The services outlive it.
  TrendProviderBase(trends::TrendType type, const TrendServices& services);

  virtual std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const = 0;
  virtual void OnStartGame() {}  // of every game; the others only of those that it is configured for
  virtual void OnWin(const GameKind&, bool /*isWin*/) {}
  virtual void OnScore(const GameKind&, int /*score*/) {}
  virtual void OnMistakes(const GameKind&, int /*mistakes*/) {}
  virtual void OnGameTime(const GameKind&, int /*wholeSeconds*/) {}
  virtual void OnDcWin(const GameKind&) {}

  using Parameter = decltype(TrendDataModel::TrendParameter);
  template <class... Values>
  TrendDataModel MakeModel(Parameter parameter, const Values&... values) const {
    return MakeFixedModel(std::move(parameter), base::Format(LinePattern(), values...));
  }
  TrendDataModel MakeFixedModel(Parameter parameter, std::string description) const;
  std::string DifficultyName(const GameKind& kind) const;
  std::string PercentText(float percent) const;

  const TrendServices& Services() const { return _services; }
  core::IDataProvider& Store() const { return _services.Store; }
  std::string_view Key() const { return _identity.Key; }
  int Increase(std::string_view key) const;  // a stored count, by one; answers the new value
  void DeleteEveryDataKey(std::string_view postfix = {}) const;
  // An empty record when there are none.
  statistics::StatisticsData StatisticsOf(const GameKind& kind,
                                          const statistics::DateRange& range = {}) const;
  int WinsOf(const GameKind& kind) const;  // over all time, of its difficulty alone

 private:
  const GameTypeConfig* FindConfig(base::GameType gameType) const;
  std::string LinePattern() const;

  const TrendIdentity& _identity;
  const TrendServices& _services;
  const TrendProviderConfig* _config;
};

}  // namespace trends
