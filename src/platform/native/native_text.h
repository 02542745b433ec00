// A text of the native side, in the player's language. The game's texts are known only above this folder, so
// they are asked for through INativeTexts; where none is bound the text stays as its layout has it.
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
  virtual std::string Find(const std::string& key) const = 0;  // ready to be shown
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
