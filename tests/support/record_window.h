// Fake windows that only store the data that they were opened with. Tests use them to check which window the
// game opens.
//
//   test::RecordWindows windows(_engine);
//   windows.Add<game::MainMenuWindowSettings>("start");       // "start" is the screen id of the fake window
//   windows.UseIn(*ProjectContext::GetInstance<ui::WindowsManager>());
#pragma once

#include <optional>

#include "engine/content/assets.h"
#include "ui/windows/window_view_controller.h"
#include "ui/windows/windows_by_record.h"

namespace test {

template <class Record>
class RecordWindow final : public ui::AbstractWindowViewController, public ui::IOpen<Record> {
 public:
  void Describe(engine::Fields& fields) override {
    AbstractWindowViewController::Describe(fields);
    fields("screen", _screen);
  }
  std::string ScreenId() const override { return _screen; }
  void Open(Record record) override { Opened = std::move(record); }
  std::optional<Record> Opened;

 protected:
  void OnSubscribe() override {}

 private:
  std::string _screen;
};

class RecordWindows {
 public:
  explicit RecordWindows(engine::Engine& engine) : _engine(engine), _settings(engine.GetTypes()) {}

  // Adds a fake window with the screen id `screen`. It opens instead of the game's own window for `Record`.
  template <class Record>
  void Add(const std::string& screen) {
    const std::string type = "RecordWindow_" + screen;
    const std::string layout = "layouts/" + type;
    auto& assets = _engine.GetAssets();
    _engine.GetTypes().Add<RecordWindow<Record>, ui::AbstractWindowViewController>(type);
    assets.AddText(layout, "<node name='window'><" + type + " screen='" + screen + "'/></node>");
    _settings.Add(type, engine::Template(layout));
    core::ProjectContext::GetInstance<ui::WindowsByRecord>()->Replace<Record, RecordWindow<Record>>();
    // Scenes that are loaded later read their window templates from this file.
    std::string common = *assets.ReadText(Common);
    common.insert(common.rfind("</"), "<phone type='" + type + "' template='" + layout + "'/>");
    assets.AddText(Common, std::move(common));
  }
  // Makes the fake windows available in a scene that is already loaded.
  void UseIn(ui::WindowsManager& windows) { windows.AddUiSceneSettings(_settings); }

 private:
  static constexpr const char* Common = "config/windows/common";

  engine::Engine& _engine;
  ui::UiSceneSettings _settings;
};

}  // namespace test
