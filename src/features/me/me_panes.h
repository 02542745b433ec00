// Lets other features add panes to the "Me" tab. A pane is the page that opens when the player taps a row.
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
  engine::Template ContentTemplate;        // must contain an AbstractWindowContent
  engine::Template ContentTemplateTablet;  // replaces ContentTemplate on tablets if it is set
  // Returns the data for the pane's OnInit. `toast` is destroyed together with the menu's scene.
  std::function<std::any(ui::ToastController* toast)> GetData;
  std::function<bool()> IsAvailable;  // if empty, the row is always available
  engine::Template ControlTemplate;   // replaces the usual row if it is set
};

class MePanes {
 public:
  void Add(MeWindowElementType type, MePane pane) { _panes.insert_or_assign(type, std::move(pane)); }
  const MePane* Find(MeWindowElementType type) const {
    const auto found = _panes.find(type);
    return found == _panes.end() ? nullptr : &found->second;
  }

 private:
  std::map<MeWindowElementType, MePane> _panes;
};

}  // namespace me
