// Other applications and the native mini-games.
#pragma once

#include "core/json/json.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

enum class MiniGameState { started, completed, continued, closed, no_connection, unknown };
constexpr auto NamesOf(MiniGameState) {
  using enum MiniGameState;
  return base::EnumNames<MiniGameState>({{started, "started"},
                                         {completed, "completed"},
                                         {continued, "continued"},
                                         {closed, "closed"},
                                         {no_connection, "no_connection"},
                                         {unknown, "unknown"}});
}

// What the data of a callback holds.
struct MiniGameData {
  std::string State;  // the name of a MiniGameState
  int Mistakes = 0;
  int Time_1s = 0;
};

class ExternalUtilsController {
 public:
  ExternalUtilsController();

  // With the JSON of a MiniGameData, as it came.
  base::Signal<const std::string&> MiniGameCallback;
  // The alert is for a page that cannot be loaded.
  void MiniGameShow(std::string_view url, std::string_view alertTitle, std::string_view alertMessage,
                    std::string_view alertAction);

  // By an application's identifier. What fails counts as not installed.
  bool IsApplicationInstalled(std::string_view application) const;
  // Without an identifier, or when that fails, the store page opens.
  void OpenApp(std::string_view application, std::string_view storeUrl);
  void OpenAppInStore(std::string_view url);

 private:
  base::Subscription _listening;
};

}  // namespace platform

template <>
struct core::JsonRecord<platform::MiniGameData> {
  using Data = platform::MiniGameData;
  static constexpr std::tuple Fields{JsonField{"State", &Data::State}, JsonField{"Mistakes", &Data::Mistakes},
                                     JsonField{"Time_1s", &Data::Time_1s}};
};
