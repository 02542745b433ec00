/*
 * Provides the progress lines that judge the game just played: a record, a result better than the
 * player's average, or a time that beats enough other users. Each provider resets its finding when
 * a game starts, updates it when the time or score arrives, and offers a line only if the finding
 * is good enough. The two record providers also save the best value under a key made from the kind
 * of game, while the others keep their finding in memory only.
 */
#include <limits>

#include "features/trends/rules/trend_providers.h"
#include "menu/play_time_text.h"

namespace trends {

namespace {
class TimeRecordTrendProvider final : public TrendProviderOf<TrendType::TimeRecord> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override { DeleteAllDataKeys(); }
  void OnStartGame() override { _isRecord = false; }
  void OnGameTime(const GameKind& kind, int seconds) override {
    const auto best = SavedValues().TryGetValue<float>(GetDataKey(kind));
    // With 95 seconds saved, another 95 is no record, but 94 is. If nothing is saved yet, the
    // first time counts as a record.
    if (best && seconds >= base::RoundToSeconds(*best)) return;
    SavedValues().SetValue(GetDataKey(kind), static_cast<float>(seconds));
    // Must be remembered now. The old best time has just been overwritten, so a later comparison
    // couldn't tell that it was beaten.
    _isRecord = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    if (!_isRecord) return {};
    const float best = SavedValues().GetValue(GetDataKey(kind), 0.0f);
    return MakeModel(best, menu::PlayTimeText(best), Services().GetDifficultyName(kind));
  }

  bool _isRecord = false;
};

class ScoreRecordTrendProvider final : public TrendProviderOf<TrendType::ScoreRecord> {
  using TrendProviderOf::TrendProviderOf;

  void ClearData() override { DeleteAllDataKeys(); }
  void OnStartGame() override { _isRecord = false; }
  void OnScore(const GameKind& kind, int score) override {
    // A missing record counts as 0, so a first score must be above 0 to become one. Equal scores
    // don't count.
    if (score <= SavedValues().GetValue(GetDataKey(kind), 0)) return;
    SavedValues().SetValue(GetDataKey(kind), score);
    _isRecord = true;
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    if (!_isRecord) return {};
    const int best = SavedValues().GetValue(GetDataKey(kind), 0);
    return MakeModel(best, best, Services().GetDifficultyName(kind));
  }

  bool _isRecord = false;
};

class AverageTimeTrendProvider final : public TrendProviderOf<TrendType::AverageTime> {
  using TrendProviderOf::TrendProviderOf;

  void OnStartGame() override { _secondsSaved.reset(); }
  void OnGameTime(const GameKind& kind, int seconds) override {
    const int average = base::RoundToSeconds(Services().GetStatistics(kind).AverageTime.value_or(0));
    // An average of 120 and a time of 100 give 20 seconds saved. Without an average the limit is
    // 0, so no line appears.
    if (seconds < average) _secondsSaved = static_cast<float>(average - seconds);
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (!_secondsSaved) return {};
    return MakeModel(*_secondsSaved, menu::PlayTimeText(*_secondsSaved));
  }

  std::optional<float> _secondsSaved;
};

class AverageScoreTrendProvider final : public TrendProviderOf<TrendType::AverageScore> {
  using TrendProviderOf::TrendProviderOf;

  void OnStartGame() override { _pointsAboveAverage = 0; }
  void OnScore(const GameKind& kind, int score) override {
    // Without an average, the score is compared with itself. The difference is then 0, which gives
    // no line.
    _pointsAboveAverage = score - Services().GetStatistics(kind).AverageScore.value_or(score);
  }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind&) const override {
    if (_pointsAboveAverage <= 0) return {};
    return MakeModel(_pointsAboveAverage, _pointsAboveAverage);
  }

  int _pointsAboveAverage = 0;
};

class UsersBeatenTrendProvider final : public TrendProviderOf<TrendType::UsersBeaten> {
  using TrendProviderOf::TrendProviderOf;

  static constexpr int MaxPercentileToShow = 80;
  // Stands for a game whose time hasn't been reported. It is looked up as the slowest possible
  // time.
  static constexpr float NoTime = std::numeric_limits<float>::max();

  void OnStartGame() override { _gameTime = NoTime; }
  void OnGameTime(const GameKind&, int seconds) override { _gameTime = static_cast<float>(seconds); }
  std::optional<TrendDataModel> OnTryGetCurrentTrend(const GameKind& kind) const override {
    const int percentile = Services().Percentiles.GetPercentile(kind.Difficulty, _gameTime);
    // Lower percentiles are better here: 30 is shown as 70 and 79 as 21, while 80 or more gives no
    // line.
    if (percentile >= MaxPercentileToShow) return {};
    return MakeModel(percentile, 100 - percentile);
  }

  float _gameTime = NoTime;
};
}  // namespace

// The providers above are visible only in this file, so a new one must also be added to this list.
void AddResultTrends(TrendProviders& providers, const TrendServices& services) {
  AddProviders<TimeRecordTrendProvider, ScoreRecordTrendProvider, AverageTimeTrendProvider,
               AverageScoreTrendProvider, UsersBeatenTrendProvider>(providers, services);
}

}  // namespace trends
