// One look at the screen: which window is on top, and what can be tapped. It holds until the next command.
// Nodes are answered by their paths, for the driver; a name that ends in * stands for all that begin so.
#pragma once

#include <initializer_list>

#include "base/random.h"
#include "tools/drive/cut_texts.h"
#include "tools/drive/screen.h"

namespace year {

class Glance {
 public:
  using Names = std::initializer_list<std::string_view>;
  Glance(engine::Engine& engine, base::Random& random);

  // The id of the topmost window, or "native_sheet" under an advertisement or a page to read.
  const std::string& Top() const { return _top; }
  int CountWindows() const { return _windows; }  // also those that are covered
  std::vector<std::string> CutTexts() const { return drive::FindCutTexts(_screen); }

  // Of the first name that can be tapped, any of its nodes; empty when there is none.
  std::string Find(Names names) const;
  std::string AnyButton() const;  // but none that throws away what was earned
  // The names of all nodes that fit, also of those that are scrolled away.
  std::vector<std::string> Offered(Names names) const;

 private:
  std::string Choose(std::vector<const engine::Node*> nodes) const;

  engine::Engine& _engine;
  base::Random& _random;
  drive::Screen _screen;
  std::vector<const engine::Node*> _seen;
  std::string _top;
  int _windows = 0;
};

}  // namespace year
