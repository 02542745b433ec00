// Shows translated text on the sheets of the simulated device. If the service INativeTexts is missing, shows
// the text from the layout.
//
//   <Text text="Done"/> <NativeText key="common_done"/>
#pragma once

#include <string>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace platform {

class INativeTexts {
 public:
  virtual ~INativeTexts() = default;
  virtual std::string Find(const std::string& key) const = 0;  // formatted for display
  virtual bool IsRightToLeft() const = 0;
};

class NativeText final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("key", _key); }
  void OnCreate() override { SetKey(_key); }
  void SetKey(std::string key);

 private:
  std::string _key;
};

}  // namespace platform
