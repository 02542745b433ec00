#include "ui/controls/picture_holder.h"

#include "engine/scene/node.h"

namespace ui {

void PictureHolder::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields.Optional("loading", _loading);
  fields.Optional("failed", _failed);
  fields.Optional("default", _default);
}

void PictureHolder::OnDestroy() {
  _requestSubscription = {};
  _picture = nullptr;
}

// Makes the new request before releasing the current picture, so that the picture stays in memory if it is
// requested again.
void PictureHolder::Load(engine::PictureRequest request) {
  _requestSubscription = {};
  _request = request;
  const int stateChangesBefore = _stateChangeCount;
  base::Subscription subscription = request([this](engine::SharedPicture picture) {
    const State state = picture ? State::Shown : State::Failed;
    SetState(state, std::move(picture));
  });
  const bool hasAlreadyResponded = _stateChangeCount != stateChangesBefore;
  if (hasAlreadyResponded) return;
  _requestSubscription = std::move(subscription);
  SetState(State::Loading);
}

void PictureHolder::Retry() {
  if (_state == State::Failed) Load(_request);
}

void PictureHolder::ShowDefault() {
  _requestSubscription = {};
  SetState(State::Default);
}

void PictureHolder::Clear() {
  _requestSubscription = {};
  SetState(State::Empty);
}

void PictureHolder::SetState(State state, engine::SharedPicture picture) {
  ++_stateChangeCount;
  _state = state;
  _image->SetPicture(picture.get());
  _picture = std::move(picture);
  _image->SetEnabled(state == State::Shown);
  if (_loading) _loading->SetActive(state == State::Loading);
  if (_failed) _failed->SetActive(state == State::Failed);
  if (_default) _default->SetActive(state == State::Default);
  StateChanged.Invoke(state);
}

}  // namespace ui
