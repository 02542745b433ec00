/*
 * Links the game's events to the handlers of one trend type, and the saved results to the text
 * that is shown. OnEvent() filters an event by the configuration and passes its value to a virtual
 * handler, where the derived class updates what it stores. Later TryGetCurrentTrend() asks the
 * derived class for a model, which is built from the type's identity and localized text pattern.
 */
#include "features/trends/rules/trend_provider.h"

#include <algorithm>
#include <stdexcept>

#include "ui/texts/localization_extension.h"

namespace trends {

TrendProviderBase::TrendProviderBase(trends::TrendType type, const TrendServices& services)
    : _identity(GetTrendIdentity(type)), _services(services), _config(services.Config.Find(type)) {
  // The other methods use `_config` without checking it, so no provider may exist without one.
  if (!_config)
    throw std::invalid_argument(
        base::Format("[Trends] {0}TrendProvider: Config must be not null!", base::NameOf(type)));
}

const GameTypeConfig* TrendProviderBase::FindConfig(base::GameType gameType) const {
  // The returned pointer refers to the element inside the configuration and is valid only as long
  // as that list doesn't change.
  const auto config = std::ranges::find(_config->GameTypesConfigs, gameType, &GameTypeConfig::GameType);
  return config == _config->GameTypesConfigs.end() ? nullptr : &*config;
}

std::optional<TrendDataModel> TrendProviderBase::TryGetCurrentTrend(const GameKind& kind) {
  return IsGameTypeAvailable(kind.GameType) ? OnTryGetCurrentTrend(kind) : std::nullopt;
}

bool TrendProviderBase::IsTrendAvailable(const game::TrendRawData& event) const {
  const GameTypeConfig* config = FindConfig(event.GameType);
  // A game type without a configuration is unavailable; the check also keeps the null pointer from
  // being used.
  return config && std::ranges::count(config->ExcludedGameModes, event.GameMode) == 0;
}

// Ignores events whose value has the wrong type.
void TrendProviderBase::OnEvent(const game::TrendRawData& event) {
  using enum game::TrendDataType;
  // This comes before the filter, so that flags of the previous level are reset even when the new
  // level doesn't belong to this trend.
  if (event.DataType == StartGame) return OnStartGame();
  if (!IsTrendAvailable(event)) return;
  const GameKind kind{event.GameType, event.GameMode, event.Difficulty};
  const auto* boolValue = std::get_if<bool>(&event.Value);
  const auto* intValue = std::get_if<int>(&event.Value);
  const auto* floatValue = std::get_if<float>(&event.Value);
  const bool hasDate = std::holds_alternative<base::DateTime>(event.Value);
  if (event.DataType == Win && boolValue) OnWin(kind, *boolValue);
  if (event.DataType == ScorePoints && intValue) OnScore(kind, *intValue);
  if (event.DataType == Mistakes && intValue) OnMistakes(kind, *intValue);
  if (event.DataType == GameTime && floatValue) OnGameTime(kind, base::RoundToSeconds(*floatValue));
  // The date in the event only has to be present; it isn't passed on.
  if (event.DataType == DcWin && hasDate) OnDailyChallengeWin(kind);
}

std::string TrendProviderBase::GetDataKey(const GameKind& kind, std::string_view postfix) const {
  const GameTypeConfig* config = FindConfig(kind.GameType);
  std::string key(Key());
  // A configured game type is left out of the key, and so are the mode and difficulty unless they
  // are kept separately. If neither is, the days streak is saved under "trends_day_streak" plus
  // "_streak". Without a configuration, the key contains all three names.
  if (!config) key.append("_").append(base::NameOf(kind.GameType));
  if (!config || config->UseGameModeSeparately) key.append("_").append(base::NameOf(kind.GameMode));
  if (!config || config->UseDifficultySeparately) key.append("_").append(base::NameOf(kind.Difficulty));
  return key.append(postfix);
}

std::string TrendProviderBase::GetTextPattern() const {
  return ui::GetTrendDescription(_services.Texts, _identity.LocalizationKey);
}

TrendDataModel TrendProviderBase::MakeModelWithText(Parameter parameter, std::string description) const {
  return {{std::string(_identity.AnalyticsId), std::move(parameter), std::move(description)}, _identity.Type};
}

void TrendProviderBase::DeleteAllDataKeys(std::string_view postfix) const {
  // Kinds that differ only in a part the key leaves out give the same key, which is then deleted
  // repeatedly.
  ForEachGameKind([&](const GameKind& kind) { SavedValues().Delete(GetDataKey(kind, postfix)); });
}

}  // namespace trends
