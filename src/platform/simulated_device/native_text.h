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
  void OnCreate() override;

 private:
  std::string _key;
};

// Mirrors its node in Arabic. Inside a mirrored node, pictures need this component, too, to look the same as
// in other languages. Text doesn't need it.
class NativeMirroring final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace platform
