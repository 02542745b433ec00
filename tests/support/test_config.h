// A remote configuration whose values are set by the test.
#pragma once

#include "core/settings/config_controller.h"

namespace test {

class TestConfig final : public core::IConfigController {
 public:
  explicit TestConfig(std::string_view json = "{}") { SetValues(json); }
  TestConfig(std::string_view key, int value) { SetOnlyValue(key, value); }
  // Both functions replace all previous values.
  void SetValues(std::string_view json) { Replace(core::Json::Parse(json).value()); }
  void SetOnlyValue(std::string_view key, int value) {
    Replace(core::Json::Object{{std::string(key), value}});
  }
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return _values.ToText(); }

 private:
  void Replace(core::Json values) {
    _values = std::move(values);
    ConfigUpdated.Invoke();
  }
  const core::Json* FindValue(std::string_view key) const override { return _values.Find(key); }
  void ReportUnreadable(std::string_view) const override {}

  core::Json _values;
};

}  // namespace test
