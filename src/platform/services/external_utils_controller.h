// Opens other apps, and mini-games, which are web pages that a native module shows.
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

// What a mini-game reports about its state. MiniGameCallback passes it to subscribers as JSON.
struct MiniGameData {
  std::string State;  // the name of a MiniGameState
  int Mistakes = 0;
  int Time_1s = 0;
};

class ExternalUtilsController {
 public:
  ExternalUtilsController();

  // Raised when the state of a mini-game changes. The argument is a MiniGameData as JSON text.
  base::Signal<const std::string&> MiniGameCallback;
  // Opens a mini-game. If its page can't be loaded, the native module shows the alert.
  void MiniGameShow(std::string_view url, std::string_view alertTitle, std::string_view alertMessage,
                    std::string_view alertAction);

  // `application` is the app's identifier. Returns false if the app isn't installed or the native call fails.
  bool IsApplicationInstalled(std::string_view application) const;
  // Opens the app, or its store page if `application` is empty or the native call throws an exception.
  void OpenApp(std::string_view application, std::string_view storeUrl);
  void OpenAppInStore(std::string_view url);

 private:
  base::Subscription _messageSubscription;
};

}  // namespace platform

template <>
struct core::JsonRecord<platform::MiniGameData> {
  using Data = platform::MiniGameData;
  static constexpr std::tuple Fields{JsonField{"State", &Data::State}, JsonField{"Mistakes", &Data::Mistakes},
                                     JsonField{"Time_1s", &Data::Time_1s}};
};
