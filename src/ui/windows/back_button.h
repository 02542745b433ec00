// The back key. One listener sees every press and gives it to a single handler: the active one that is drawn
// on top. A windows manager has a BackButtonHandler beside it, which asks the manager and does nothing when
// that has no answer.
#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "ui/windows/window.h"

namespace ui {

class IBackButtonHandler {
 public:
  virtual ~IBackButtonHandler() = default;
  virtual bool IsActive() const = 0;
  virtual int Order() const = 0;  // higher goes first; of equal ones the latest
  virtual void Handle() = 0;
};

// Made on first use; survives every scene.
class BackButtonListener final : public engine::Component {
 public:
  static BackButtonListener& Instance(engine::Engine& engine);
  [[nodiscard]] base::Subscription RegisterHandler(IBackButtonHandler& handler);
  void OnUpdate() override;

 private:
  std::vector<IBackButtonHandler*> _handlers;  // the latest first
};

class BackButtonHandler final : public engine::Component, public IBackButtonHandler {
 public:
  void OnCreate() override { Own(BackButtonListener::Instance(engine()).RegisterHandler(*this)); }
  bool IsActive() const override;
  int Order() const override { return node().Order(); }
  void Handle() override;
};

// For something that wants the key without having windows.
struct BlanketBackButtonHandler final : IBackButtonHandler {
  base::Signal<> OnHandle;
  bool IsActive() const override { return true; }
  int Order() const override { return 0; }
  void Handle() override { OnHandle.Invoke(); }
};

// --- for a windows manager outside of this: it goes back by itself

class DefaultBackButtonListener final : public engine::Component, public IBackButtonListener {
 public:
  void OnUpdate() override;
};

// For a manager whose key somebody else handles.
class EmptyBackButtonListener final : public engine::Component, public IBackButtonListener {};

}  // namespace ui
