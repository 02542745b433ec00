// A chapter's picture in the story book. Five pieces cover its colours, and show it painted in a dark ink.
// Below the picture, there is a progress bar.
#pragma once

#include "engine/draw/mask.h"
#include "features/book/screens/progress_bar.h"

namespace book {

// One of the pieces that cover the picture. Shows the number of the level that removes it.
class EventsBookStoryPicturePiece final : public engine::Component {
 public:
  // Fields: image (has the shape of the piece), text
  // The layout can also contain these nodes. They aren't fields, because older versions of the game open the
  // same packs, and reject layouts with unknown fields.
  //   step/next           highlights the number of the next piece; has a text "level"
  //   cover/sheet         hides the colours
  //   cover/lines/rim     highlights the edges of the next piece
  //   cover/lines/sketch  an image on top of the sheet that shows the chapter's picture in a single ink
  void Describe(engine::Fields& fields) override;
  engine::Image& Image() const { return *_image; }
  // The ink painting of `picture` is another picture, whose name ends with "-sketch".
  void SetInProgress(int levelNumber, const std::string& picture);
  void SetHighlighted(bool isNext);  // true for the piece that the player uncovers next
  void SetFinishedState() { node().SetActive(false); }

 private:
  base::Ref<engine::Image> _image;
  base::Ref<engine::Text> _text;
};

// Animates the removal of a piece: the part of the picture below it appears enlarged, and shrinks to its
// final size. This component's node must be outside the node with the picture's mask, which would clip it.
class EventsBookStoryPagePictureAnimation final : public engine::Component {
 public:
  // Fields: group, mask, masked (a copy of the whole picture).
  void Describe(engine::Fields& fields) override;
  engine::Sequence CreateSequence(EventsBookStoryPicturePiece& piece, const engine::Image& picture);

 private:
  void SetStartValues(const EventsBookStoryPicturePiece& piece, const engine::Image& picture);

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Mask> _mask;
  base::Ref<engine::Image> _maskedPicture;
};

class EventsBookStoryPicture final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image, piece (list), bar, reveal, flare
  std::string FindErrors() const;

  void SetInProgressState(const EventsBookStoryPageData& page);
  void SetFinishedState(const std::string& picture);

  // Grows the progress bar. If the win uncovers the next part of the picture, the piece that covers it then
  // disappears, and the following piece is highlighted.
  engine::Sequence CreateProgressAnimation(const PagesChange& change);
  // Moves a light over the uncovered part of the picture.
  engine::Sequence CreateFlareAnimation(const PagesChange& change);
  engine::Sequence CreateContainerSizeAnimation();  // removes the progress bar to make room for the text

 private:
  void SetContentState(bool isInProgress, const std::string& picture);
  EventsBookStoryPicturePiece& GetPiece(int stage) const;

  base::Ref<engine::Image> _pictureImage;
  std::vector<base::Ref<EventsBookStoryPicturePiece>> _picturePieces;
  base::Ref<EventsBookStoryProgressBar> _progressBar;
  base::Ref<EventsBookStoryPagePictureAnimation> _pictureAnimation;
  base::Ref<engine::Node> _flare;  // a sibling of the pieces
};

}  // namespace book
