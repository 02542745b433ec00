/*
 * Keeps saved counts of wins, levels without mistakes and days, and turns them into trends. The
 * event handlers, called through TrendProviderBase::OnEvent(), update the counts during a level;
 * OnTryGetCurrentTrend() only reads them, so the events of a level must arrive before its trend is
 * asked for. The record and the mistakeless games also need a flag in memory that says whether the
 * current level changed the count, and OnStartGame() resets it. Only the days streak is saved
 * under keys that depend on the kind of level.
 */
#include "features/trends/rules/trend_providers.h"

namespace trends {

namespace {
// The base class for the trends WinStreak and WinStreakWithoutMistakes, which appear for streaks of two or
// more.
class StreakTrendProvider : public TrendProviderBase {
 public:
  void ClearData() final { SavedValues().Delete(Key()); }

 protected:
  using TrendProviderBase::TrendProviderBase;
  // Extends the saved streak by one or drops it to 0. A saved 2 becomes 3 if continued; after a
  // break it is 0, and the next success makes it 1.
  void UpdateStreak(bool isContinued) const {
    SavedValues().SetValue(Key(), isContinued ? SavedValues().GetCount(Key()) + 1 : 0);
  }

 private:
  static constexpr int MinStreak = 2;

  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const final {
    const int streak = SavedValues().GetValue(Key(), 0);
    if (streak < MinStreak) return {};
    return MakeModel(streak, streak);
  }
};

class WinStreakTrendProvider final : public StreakTrendProvider {
 public:
  explicit WinStreakTrendProvider(const TrendServices& services)
      : StreakTrendProvider(TrendType::WinStreak, services) {}

 private:
  void OnWin(const GameKind&, bool isWin) override { UpdateStreak(isWin); }
};

class MistakelessStreakTrendProvider final : public StreakTrendProvider {
 public:
  explicit MistakelessStreakTrendProvider(const TrendServices& services)
      : StreakTrendProvider(TrendType::WinStreakWithoutMistakes, services) {}

 private:
  void OnWin(const GameKind&, bool isWin) override {
    // A win changes nothing here, because OnMistakes() does the counting. Extending the streak in
    // both handlers would count one level twice.
    if (!isWin) UpdateStreak(false);
  }
  void OnMistakes(const GameKind&, int mistakes) override { UpdateStreak(mistakes < 1); }
};

// Two values are saved: the best streak under Key() and the running one under CurrentWinStreakKey.
class WinStreakRecordTrendProvider final : public TrendProviderOf<TrendType::WinStreakRecord> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override {
    SavedValues().Delete(Key());
    // If the running streak stayed, it would go on from its old length: after 7 wins, the next one
    // would set a record of 8 although the data was cleared.
    SavedValues().Delete(TrendsDataKeys::CurrentWinStreakKey);
  }
  // The provider lives on between levels, so without this reset an old record would be reported
  // again after a later level.
  void OnStartGame() override { _isRecord = false; }
  void OnWin(const GameKind&, bool isWin) override {
    if (!isWin) return SavedValues().SetValue(TrendsDataKeys::CurrentWinStreakKey, 0);
    const int streak = Services().IncreaseCount(TrendsDataKeys::CurrentWinStreakKey);
    // Equalling the record isn't enough. With a best of 5, a running streak of 5 ends here, and a
    // streak of 6 is saved as the new best.
    if (streak <= SavedValues().GetValue(Key(), 0)) return;
    SavedValues().SetValue(Key(), streak);
    _isRecord = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (!_isRecord) return {};
    const int best = SavedValues().GetValue(Key(), 0);
    return MakeModel(best, best);
  }

  bool _isRecord = false;
};

class MistakelessGamesTrendProvider final : public TrendProviderOf<TrendType::MistakelessGames> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override { SavedValues().Delete(Key()); }
  void OnStartGame() override { _hadNoMistakes = false; }
  void OnMistakes(const GameKind&, int mistakes) override {
    // Only a level with 0 mistakes counts. The flag stays false otherwise, so the total isn't
    // shown after a level that didn't raise it.
    if (mistakes >= 1) return;
    Services().IncreaseCount(Key());
    _hadNoMistakes = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (!_hadNoMistakes) return {};
    const int games = SavedValues().GetValue(Key(), 0);
    return MakeModel(games, games);
  }

  bool _hadNoMistakes = false;
};

// Counts the consecutive days on which the player has won a daily challenge. It doesn't matter which day's
// challenge it was.
class DaysStreakTrendProvider final : public TrendProviderOf<TrendType::DaysStreak> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override {
    DeleteAllDataKeys(TrendsDataKeys::LastWinPostfix);
    DeleteAllDataKeys(TrendsDataKeys::DaysStreakPostfix);
  }
  std::string LastWinKey(const GameKind& kind) const {
    return GetDataKey(kind, TrendsDataKeys::LastWinPostfix);
  }
  std::string StreakKey(const GameKind& kind) const {
    return GetDataKey(kind, TrendsDataKeys::DaysStreakPostfix);
  }
  base::DateTime LastWin(const GameKind& kind) const {
    return SavedValues().GetValue<StoredDay>(LastWinKey(kind)).Date;
  }

  void OnDailyChallengeWin(const GameKind& kind) override {
    const base::DateTime today = Services().Dates.Today();
    const base::DateTime lastWin = LastWin(kind);
    // A second win on the same day doesn't count. If the clock was set back, wins are ignored
    // until the date has passed the saved one.
    if (lastWin >= today) return;
    SavedValues().SetValue(LastWinKey(kind), today);
    // `lastWin` was read before the new date was saved, so the gap is still known. Last win on the
    // 3rd, today the 4th: the gap is 1 and a streak of 4 becomes 5. Today the 6th: the gap is 3,
    // so the streak is set to 0 and then raised to 1.
    if ((today - lastWin).TotalDays() > 1) SavedValues().SetValue(StreakKey(kind), 0);
    Services().IncreaseCount(StreakKey(kind));
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const int streak = SavedValues().GetValue(StreakKey(kind), 0);
    // A missed day resets the streak only at the next win, so until then the saved number may be
    // outdated. It is shown only if today's win has been counted.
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
