#include "features/trends/rules/trend_providers.h"

namespace trends {

namespace {
// The base class for trends about streaks. All types of levels count towards the same streak. The trend
// appears for streaks of two or more.
class StreakTrendProvider : public TrendProviderBase {
 public:
  void ClearData() final { Store().Delete(Key()); }

 protected:
  using TrendProviderBase::TrendProviderBase;
  void Count(bool isContinued) const {
    Store().SetValue(Key(), isContinued ? Store().GetCount(Key()) + 1 : 0);
  }

 private:
  static constexpr int MinStreak = 2;

  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const final {
    const int streak = Store().GetValue(Key(), 0);
    if (streak < MinStreak) return {};
    return MakeModel(streak, streak);
  }
};

class WinStreakTrendProvider final : public StreakTrendProvider {
 public:
  explicit WinStreakTrendProvider(const TrendServices& services)
      : StreakTrendProvider(TrendType::WinStreak, services) {}

 private:
  void OnWin(const GameKind&, bool isWin) override { Count(isWin); }
};

class MistakelessStreakTrendProvider final : public StreakTrendProvider {
 public:
  explicit MistakelessStreakTrendProvider(const TrendServices& services)
      : StreakTrendProvider(TrendType::WinStreakWithoutMistakes, services) {}

 private:
  void OnWin(const GameKind&, bool isWin) override {
    if (!isWin) Count(false);
  }
  void OnMistakes(const GameKind&, int mistakes) override { Count(mistakes < 1); }
};

class WinStreakRecordTrendProvider final : public TrendProviderBase {
 public:
  explicit WinStreakRecordTrendProvider(const TrendServices& services)
      : TrendProviderBase(TrendType::WinStreakRecord, services) {}
  void ClearData() override {
    Store().Delete(Key());
    Store().Delete(TrendsDataKeys::CurrentWinStreakKey);
  }

 private:
  void OnStartGame() override { _isRecord = false; }
  void OnWin(const GameKind&, bool isWin) override {
    if (!isWin) return Store().SetValue(TrendsDataKeys::CurrentWinStreakKey, 0);
    const int streak = Increase(TrendsDataKeys::CurrentWinStreakKey);
    if (streak <= Store().GetValue(Key(), 0)) return;
    Store().SetValue(Key(), streak);
    _isRecord = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (!_isRecord) return {};
    const int best = Store().GetValue(Key(), 0);
    return MakeModel(best, best);
  }

  bool _isRecord = false;
};

class MistakelessGamesTrendProvider final : public TrendProviderBase {
 public:
  explicit MistakelessGamesTrendProvider(const TrendServices& services)
      : TrendProviderBase(TrendType::MistakelessGames, services) {}
  void ClearData() override { Store().Delete(Key()); }

 private:
  void OnStartGame() override { _wasFlawless = false; }
  void OnMistakes(const GameKind&, int mistakes) override {
    if (mistakes >= 1) return;
    Increase(Key());
    _wasFlawless = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (!_wasFlawless) return {};
    const int games = Store().GetValue(Key(), 0);
    return MakeModel(games, games);
  }

  bool _wasFlawless = false;
};

// Counts how many days in a row the player has won a daily challenge. It doesn't matter which date the
// challenge belongs to.
class DaysStreakTrendProvider final : public TrendProviderBase {
 public:
  explicit DaysStreakTrendProvider(const TrendServices& services)
      : TrendProviderBase(TrendType::DaysStreak, services) {}
  void ClearData() override {
    DeleteEveryDataKey(TrendsDataKeys::LastWinPostfix);
    DeleteEveryDataKey(TrendsDataKeys::DaysStreakPostfix);
  }

 private:
  std::string LastWinKey(const GameKind& kind) const {
    return GetDataKey(kind, TrendsDataKeys::LastWinPostfix);
  }
  std::string StreakKey(const GameKind& kind) const {
    return GetDataKey(kind, TrendsDataKeys::DaysStreakPostfix);
  }
  base::DateTime LastWin(const GameKind& kind) const {
    return Store().GetValue<StoredDay>(LastWinKey(kind)).Date;
  }

  void OnDcWin(const GameKind& kind) override {
    const base::DateTime today = Services().Dates.Today();
    const base::DateTime last = LastWin(kind);
    if (last >= today) return;
    Store().SetValue(LastWinKey(kind), today);
    if ((today - last).TotalDays() > 1) Store().SetValue(StreakKey(kind), 0);
    Increase(StreakKey(kind));
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const int streak = Store().GetValue(StreakKey(kind), 0);
    if (LastWin(kind) != Services().Dates.Today()) return {};
    if (!Services().Config.DaysStreakConfig.IsConfiguratedValue(streak)) return {};
    return MakeModel(streak, streak);
  }
};
}  // namespace

void AddStreakTrends(TrendProviders& providers, const TrendServices& services) {
  AddProviders<WinStreakTrendProvider, MistakelessStreakTrendProvider, WinStreakRecordTrendProvider,
               MistakelessGamesTrendProvider, DaysStreakTrendProvider>(providers, services);
}

}  // namespace trends
