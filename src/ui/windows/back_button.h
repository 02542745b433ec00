// Handles the back key. To let a window manager handle the key, add a BackButtonHandler to its node. The key
// is ignored while one of the device's own dialogs is open.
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
  // The active handler with the highest order handles the key. If several have the same order, the most
  // recently registered one does.
  virtual int Order() const = 0;
  virtual void Handle() = 0;
};

// Created on first use, and survives scene changes.
class BackButtonListener final : public engine::Component {
 public:
  static BackButtonListener& Instance(engine::Engine& engine);
  [[nodiscard]] base::Subscription RegisterHandler(IBackButtonHandler& handler);
  void OnUpdate() override;

 private:
  std::vector<IBackButtonHandler*> _handlers;  // the most recently registered one first
};

class BackButtonHandler final : public engine::Component, public IBackButtonHandler {
 public:
  void OnCreate() override { Own(BackButtonListener::Instance(engine()).RegisterHandler(*this)); }
  bool IsActive() const override;
  int Order() const override { return node().Order(); }
  void Handle() override;
};

// Lets code that doesn't use windows react to the back key.
struct BlanketBackButtonHandler final : IBackButtonHandler {
  base::Signal<> OnHandle;
  bool IsActive() const override { return true; }
  int Order() const override { return 0; }
  void Handle() override { OnHandle.Invoke(); }
};

// --- for window managers without a BackButtonHandler

// Passes the back key to the window manager on the same node, which goes back to the previous window if
// nothing else handles the key.
class DefaultBackButtonListener final : public engine::Component, public IBackButtonListener {
 public:
  void OnUpdate() override;
};

// Ignores the back key. Add this to a window manager's node if other code handles the key.
class EmptyBackButtonListener final : public engine::Component, public IBackButtonListener {};

}  // namespace ui
