// Calls methods of the native modules by name. Native modules are platform-specific libraries, for example
// for advertisements, user consent and analytics.
//
//   const bool hasConsent = AndroidInvoker::CallStatic<bool>(AndroidModule::Consent, "HasConsent");
//
// The calls go to the service INativeLayer, which must be created first.
#pragma once

#include <array>

#include "base/enum_names.h"
#include "platform/native/native_layer.h"

namespace platform {

enum class AndroidModule {
  Lifecycle,
  Consent,
  Ads,
  Ab,
  Analytics,
  Rate,
  CrossPromo,
  Config,
  EnginePlugin,
  Id,
  Stability,
  VardUtils,
  Zendesk,
  WrapperAndroid,
  Crashlytics,
  AppUpdatePlugin,

  RateUs,
  ExternalUtils,
  MiniGames,
  Notifications,
  Core,
  System
};

constexpr auto NamesOf(AndroidModule) {
  using enum AndroidModule;
  return base::EnumNames<AndroidModule>({{Lifecycle, "Lifecycle"},
                                         {Consent, "Consent"},
                                         {Ads, "Ads"},
                                         {Ab, "Ab"},
                                         {Analytics, "Analytics"},
                                         {Rate, "Rate"},
                                         {CrossPromo, "CrossPromo"},
                                         {Config, "Config"},
                                         {EnginePlugin, "EnginePlugin"},
                                         {Id, "Id"},
                                         {Stability, "Stability"},
                                         {AndroidModule::VardUtils, "VardUtils"},
                                         {Zendesk, "Zendesk"},
                                         {WrapperAndroid, "WrapperAndroid"},
                                         {Crashlytics, "Crashlytics"},
                                         {AppUpdatePlugin, "AppUpdatePlugin"},
                                         {RateUs, "RateUs"},
                                         {ExternalUtils, "ExternalUtils"},
                                         {MiniGames, "MiniGames"},
                                         {Notifications, "Notifications"},
                                         {Core, "Core"},
                                         {System, "System"}});
}

struct AndroidInvoker {
  // Throws std::bad_variant_access if the result isn't a `Result`. Exceptions from the native layer are
  // passed on.
  template <class Result = void, class... Arguments>
  static Result CallStatic(AndroidModule module, std::string_view method, const Arguments&... arguments) {
    const std::array<NativeValue, sizeof...(Arguments)> values{ToValue(arguments)...};
    const NativeValue result = Call(module, method, values);
    if constexpr (!std::is_void_v<Result>) return std::get<Result>(result);
  }

  // Returns false if there is no native layer, as in some tests. Analytics events are then dropped.
  static bool IsPresent();

  // Returns only the number from the module's version, for example "1.2.3" if the module reports
  // "1.2.3-beta".
  static std::string GetModuleVersion(AndroidModule module);

 private:
  static NativeValue Call(AndroidModule module, std::string_view method,
                          std::span<const NativeValue> arguments);

  template <class T>
  static NativeValue ToValue(const T& argument) {
    if constexpr (std::is_convertible_v<T, std::string_view>)
      return std::string(std::string_view(argument));
    else
      return argument;
  }
};

}  // namespace platform
