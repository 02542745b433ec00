// The base class of panes in the "Me" tab. Some of them also appear in a window of their own.
#pragma once

#include <any>

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace me {

class AbstractWindowContent : public engine::Component {
 public:
  virtual void OnInit(const std::any& /*data*/) {}
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void ShowLogic() = 0;
  virtual void HideLogic() { node().SetActive(false); }
  virtual void OnUnload() {}
  virtual void OnOrientationChanged() {}
};

}  // namespace me
