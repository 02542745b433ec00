// A fixture that shows a board on the screen. Functions such as `Highlights` describe what the player sees.
#pragma once

#include <gmock/gmock.h>

#include "tests/game/screen/board_on_screen.h"
#include "tests/support/game_test.h"

namespace game::tests {

class BoardTest : public test::GameTest {
 protected:
  explicit BoardTest(engine::DeviceProfile device = engine::DeviceProfile::Phone())
      : GameTest({.device = std::move(device)}) {}
  void TearDown() override {
    _screen.board.reset();
    GameTest::TearDown();
  }

  BoardCells& Cells() { return _screen.view->Cells(); }
  // Describes how the cells are highlighted, with one line per row. X is the selected cell, ! a digit that is
  // marked as a mistake, = the same digit in another cell, and + another cell in the row, column or area of
  // the selected one.
  std::string Highlights() {
    std::string grid = "\n";
    for (int i = 0; i < Cells().Count(); ++i) {
      grid += ".X+=!cd"[static_cast<std::size_t>(Cells()[i].Modifier())];
      if (i % Cells().Width() == Cells().Width() - 1) grid += '\n';
    }
    return grid;
  }
  // Returns a grid with the time at which each cell begins to flash, in tenths of a second. A "." means that
  // the cell doesn't flash.
  std::string FlashTimesInTenthsOfASecond() {
    constexpr int FramesPerStep = 6;
    std::string times(static_cast<std::size_t>(Cells().Count()), '.');
    for (int frame = 0; frame < 150; ++frame) {
      for (int cell = 0; cell < Cells().Count(); ++cell) {
        const auto* flash = Cells()[cell].node().Find("flash")->Get<engine::Image>();
        char& time = times[static_cast<std::size_t>(cell)];
        if (time == '.' && flash->Alpha() > 0) time = static_cast<char>('0' + frame / FramesPerStep);
      }
      RunFrames(1);
    }
    const auto width = static_cast<std::size_t>(Cells().Width());
    std::string grid = "\n";
    for (std::size_t row = 0; row < width; ++row) grid += times.substr(row * width, width) + '\n';
    return grid;
  }

  // A colour without its opacity, which is ignored when colours are compared.
  using Rgb = std::uint32_t;
  static Rgb ToRgb(base::Colour colour) { return colour.ToRgba8() & 0xFFFFFF; }
  static Rgb ColourAt(const engine::Bitmap& picture, base::Vec2 pixels) {
    const auto y = static_cast<std::size_t>(picture.height) - 1 - static_cast<std::size_t>(pixels.y);
    const auto index = (y * static_cast<std::size_t>(picture.width) + static_cast<std::size_t>(pixels.x)) * 4;
    return static_cast<Rgb>(picture.rgba[index] | picture.rgba[index + 1] << 8 |
                            picture.rgba[index + 2] << 16);
  }

  BoardOnScreen _screen{RegisterTypes(_engine), _folder};
};

}  // namespace game::tests
