// The panes that other features have for the Me tab. Me keeps the rows, their order and the header above a
// pane; a feature says once what its row opens. A row that nobody has spoken for is switched off.
//
//   project.Get<me::MePanes>().Add(me::MeWindowElementType::Statistics,
//                                  {.ContentTemplate = engine::Template("layouts/statistics/me_pane")});
#pragma once

#include <any>
#include <functional>
#include <map>

#include "engine/scene/layout.h"
#include "features/me/rules/me_element_type.h"

namespace ui {
class ToastController;
}

namespace me {

struct MePane {
  engine::Template ContentTemplate;        // with a ui::AbstractWindowContent
  engine::Template ContentTemplateTablet;  // in its place on tablets, when it is set
  // What the pane's OnInit gets. The toast is the window's and ends with the menu's scene.
  std::function<std::any(ui::ToastController* toast)> GetData;
  std::function<bool()> IsAvailable;  // none: always
  engine::Template ControlTemplate;   // a row of its own, when it is set
};

class MePanes {
 public:
  void Add(MeWindowElementType type, MePane pane) { _all.insert_or_assign(type, std::move(pane)); }
  const MePane* Find(MeWindowElementType type) const {
    const auto found = _all.find(type);
    return found == _all.end() ? nullptr : &found->second;
  }

 private:
  std::map<MeWindowElementType, MePane> _all;
};

}  // namespace me
