/*
 * Saves the last result as one JSON record under a fixed key.
 */
#include "game/flow/end/last_game_result_store.h"

template <>
struct core::JsonRecord<game::LastGameResult> {
  using Result = game::LastGameResult;
  // These strings are the names in the saved data. Renaming one would lose that value from earlier
  // saves, while the members can be renamed freely.
  static constexpr std::tuple Fields{
      JsonField{"GameType", &Result::GameType}, JsonField{"GameMode", &Result::GameMode},
      JsonField{"Difficulty", &Result::Difficulty}, JsonField{"IsWin", &Result::IsWin}};
};

namespace game {

static constexpr std::string_view LastGameKey = "trends_last_game_result";

std::optional<LastGameResult> LastGameResultStore::Load() {
  return _store.GetValue<std::optional<LastGameResult>>(LastGameKey);
}

void LastGameResultStore::Store(std::optional<LastGameResult> result) {
  _store.SetValue(LastGameKey, result);
}

}  // namespace game
