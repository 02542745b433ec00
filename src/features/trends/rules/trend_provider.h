// The base class for one type of trend. A trend is a message on the win screen about the player's progress,
// for example about a new record time.
#pragma once

#include "base/text.h"
#include "features/trends/rules/trend_services.h"

namespace trends {

using ITrendEventListener = game::ITrendEventObserver;

class ITrendsProviderBase {
 public:
  virtual ~ITrendsProviderBase() = default;
  virtual std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) = 0;
  virtual void ClearData() = 0;  // deletes all stored values of this trend
};

class ITrendsProvider : public ITrendsProviderBase {
 public:
  virtual trends::TrendType TrendType() const = 0;
  virtual bool RepeatableTrend() const { return false; }  // whether the trend can be shown twice in a row
};

class TrendProviderBase : public ITrendsProvider, public ITrendEventListener {
 public:
  trends::TrendType TrendType() const final { return _identity.Type; }
  std::optional<TrendDataModel> TryGetCurrentTrend(const GameKind& kind) final;
  void ClearData() override {}
  void OnEvent(const game::TrendRawData& event) final;

  bool IsGameTypeAvailable(base::GameType gameType) const { return FindConfig(gameType); }
  bool IsTrendAvailable(const game::TrendRawData& event) const;
  // Returns the key under which a value is stored. Depending on the configuration, the key contains the mode
  // and the difficulty.
  std::string GetDataKey(const GameKind& kind, std::string_view postfix = {}) const;

 protected:
  // Throws std::invalid_argument if this type isn't configured. `services` must outlive this object.
  TrendProviderBase(trends::TrendType type, const TrendServices& services);

  virtual std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const = 0;
  // OnStartGame() is called for all levels, the other functions only for those that this trend is configured
  // for.
  virtual void OnStartGame() {}
  virtual void OnWin(const GameKind&, bool /*isWin*/) {}
  virtual void OnScore(const GameKind&, int /*score*/) {}
  virtual void OnMistakes(const GameKind&, int /*mistakes*/) {}
  virtual void OnGameTime(const GameKind&, int /*wholeSeconds*/) {}
  virtual void OnDailyChallengeWin(const GameKind&) {}

  using Parameter = decltype(TrendDataModel::TrendParameter);
  template <class... Values>
  TrendDataModel MakeModel(Parameter parameter, const Values&... values) const {
    return MakeModelWithText(std::move(parameter), base::Format(GetTextPattern(), values...));
  }
  TrendDataModel MakeModelWithText(Parameter parameter, std::string description) const;

  const TrendServices& Services() const { return _services; }
  core::IDataProvider& SavedValues() const { return _services.SavedValues; }
  std::string_view Key() const { return _identity.Key; }
  // Deletes the values that are stored under GetDataKey(), for all kinds of levels.
  void DeleteAllDataKeys(std::string_view postfix = {}) const;

 private:
  const GameTypeConfig* FindConfig(base::GameType gameType) const;
  std::string GetTextPattern() const;

  const TrendIdentity& _identity;
  const TrendServices& _services;
  const TrendProviderConfig* _config;
};

}  // namespace trends
