// A fixture that plays the game with the tutorial as its only feature.
#pragma once

#include "base/text.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "tests/support/scenario.h"

namespace tutorial {

class TutorialScenario : public test::ScenarioTest {
 protected:
  static constexpr std::nullopt_t AllFeatures = std::nullopt;

  TutorialScenario() { setup.features = {{"tutorial"}}; }

  // Starts a mode's first level, which opens the tutorial, and waits until the first animation is over.
  void OpenTutorial(const std::string& level = "classic easy") {
    Start();
    Do("start " + level);
    WaitForScreen("tutorial_screen");
    Wait(1.5);
  }
  template <class T>
  T& FindComponent() const {
    T* found = Engine().GetScenes().FindFirst<T>();
    if (!found) throw std::logic_error(std::string("nothing on the screen is a ") + typeid(T).name());
    return *found;
  }
  std::string ReadTitle() const { return Read("lines/title"); }

  // Lists the tutorial's analytics events since the last call, for example "step classic install 2".
  std::vector<std::string> TakeTutorialEvents() {
    constexpr std::string_view Prefix = "g_tutorial_";
    std::vector<std::string> events;
    for (const test::Event& event : TakeEvents()) {
      if (!event.name.starts_with(Prefix)) continue;
      std::string text = event.name.substr(Prefix.size());
      for (const char* key : {"type", "from", "step"})
        if (const core::Json* value = event.parameters.Find(key)) text += " " + value->ToText();
      std::erase(text, '"');
      events.push_back(text);
    }
    return events;
  }
};

}  // namespace tutorial
