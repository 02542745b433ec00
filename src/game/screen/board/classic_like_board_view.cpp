#include "game/screen/board/classic_like_board_view.h"

namespace game {

void ClassicLikeBoardView::CreateBoard(const LevelConfig& config) {
  BoardViewInteractable::CreateBoard(config);
  const auto width = static_cast<float>(config.Width);
  const auto height = static_cast<float>(config.Height);
  for (int x = 0; x <= config.Width; x += config.NonetWidth)
    Lines().AddBoldLine({static_cast<float>(x), 0}, {static_cast<float>(x), height});
  for (int y = 0; y <= config.Height; y += config.NonetHeight)
    Lines().AddBoldLine({0, static_cast<float>(y)}, {width, static_cast<float>(y)});
}

}  // namespace game
