// The remote configuration, which the game downloads from a server.
//
//   const int lives = config.GetConfigValue("lives", 3);
//   AddDisposable(config.ConfigUpdated.Subscribe([this] { Apply(); }));
#pragma once

#include "base/signal.h"
#include "core/json/json.h"

namespace core {

class IConfigController {
 public:
  virtual ~IConfigController() = default;

  template <class T>
  T GetConfigValue(std::string_view key, T byDefault) const {
    return TryGetValue<T>(key).value_or(std::move(byDefault));
  }
  // Returns std::nullopt if the key is missing, or if its value can't be converted to T. A value of the wrong
  // type is also reported as an error. Throws an exception if the configuration hasn't arrived yet.
  template <class T>
  std::optional<T> TryGetValue(std::string_view key) const {
    const Json* stored = FindValue(key);
    if (!stored || stored->IsNull()) return std::nullopt;
    T value{};
    if (FromJsonValue(*stored, value)) return value;
    ReportUnreadable(key);
    return std::nullopt;
  }

  virtual bool IsConfigLoaded() const = 0;
  virtual std::string GetParamDictionaryJson() const = 0;  // the JSON text as it was received
  base::Signal<> ConfigUpdated;

 protected:
  virtual const Json* FindValue(std::string_view key) const = 0;
  virtual void ReportUnreadable(std::string_view key) const = 0;
};

// Reads on/off switches, which the remote configuration stores as numbers. Only 1 means on.
class ConfigHelper {
 public:
  explicit ConfigHelper(const IConfigController& config) : _config(config) {}
  // Returns values other than 0 and 1 unchanged, but also reports them as errors.
  int GetIntLikeBool(std::string_view key, int byDefault) const;

 private:
  const IConfigController& _config;
};

}  // namespace core
