// Handles the back key. BackButtonListener passes each press to the active handler with the highest order,
// but ignores the key while one of the device's own dialogs is open. To let a window manager handle the key,
// add a BackButtonHandler to its node. If no window handles the key, nothing happens.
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
  // The active handler with the highest order handles the key. If several have the same order, the one that
  // was registered last wins.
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

// Passes the back key to the window manager on the same node. If nothing else handles the key, the manager
// goes back to the previous window.
class DefaultBackButtonListener final : public engine::Component, public IBackButtonListener {
 public:
  void OnUpdate() override;
};

// Does nothing. Use it if other code handles the back key for the window manager on this node.
class EmptyBackButtonListener final : public engine::Component, public IBackButtonListener {};

}  // namespace ui
