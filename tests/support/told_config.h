// A remote configuration for tests of rules.
#pragma once

#include "core/settings/config_controller.h"

namespace test {

class ToldConfig final : public core::IConfigController {
 public:
  explicit ToldConfig(std::string_view json = "{}") { Tell(json); }
  void Tell(std::string_view json) {
    _values = core::Json::Parse(json).value();
    ConfigUpdated.Invoke();
  }
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return _values.ToText(); }

 private:
  const core::Json* FindValue(std::string_view key) const override { return _values.Find(key); }
  void ReportUnreadable(std::string_view) const override {}

  core::Json _values;
};

}  // namespace test
