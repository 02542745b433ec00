// Handles the back key. BackButtonListener receives each press and passes it to one handler: the active one
// with the highest order. The node of a windows manager can have a BackButtonHandler, which passes the press
// on to the manager. If no window handles the press, nothing happens.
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
  // The handler with the highest order receives the press. If two are equal, it is the one registered last.
  virtual int Order() const = 0;
  virtual void Handle() = 0;
};

// Created on first use. It survives scene changes.
class BackButtonListener final : public engine::Component {
 public:
  static BackButtonListener& Instance(engine::Engine& engine);
  [[nodiscard]] base::Subscription RegisterHandler(IBackButtonHandler& handler);
  void OnUpdate() override;

 private:
  std::vector<IBackButtonHandler*> _handlers;  // the last registered one first
};

class BackButtonHandler final : public engine::Component, public IBackButtonHandler {
 public:
  void OnCreate() override { Own(BackButtonListener::Instance(engine()).RegisterHandler(*this)); }
  bool IsActive() const override;
  int Order() const override { return node().Order(); }
  void Handle() override;
};

// Handles the back key for code that has no windows.
struct BlanketBackButtonHandler final : IBackButtonHandler {
  base::Signal<> OnHandle;
  bool IsActive() const override { return true; }
  int Order() const override { return 0; }
  void Handle() override { OnHandle.Invoke(); }
};

// --- for windows managers without a BackButtonHandler

// Lets the windows manager on the same node go back when the back key is pressed.
class DefaultBackButtonListener final : public engine::Component, public IBackButtonListener {
 public:
  void OnUpdate() override;
};

// For a windows manager whose back key is handled by other code.
class EmptyBackButtonListener final : public engine::Component, public IBackButtonListener {};

}  // namespace ui
