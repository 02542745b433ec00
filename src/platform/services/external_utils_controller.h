// Opens other applications and the native mini-games.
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

// The data of a MiniGameCallback.
struct MiniGameData {
  std::string State;  // the name of a MiniGameState
  int Mistakes = 0;
  int Time_1s = 0;
};

class ExternalUtilsController {
 public:
  ExternalUtilsController();

  // Passes the JSON text of a MiniGameData as it was received.
  base::Signal<const std::string&> MiniGameCallback;
  // The native module shows the alert if the page can't be loaded.
  void MiniGameShow(std::string_view url, std::string_view alertTitle, std::string_view alertMessage,
                    std::string_view alertAction);

  // `application` is an application's identifier. Also returns false if the native call fails.
  bool IsApplicationInstalled(std::string_view application) const;
  // Opens the store page instead if `application` is empty or the native call throws.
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
