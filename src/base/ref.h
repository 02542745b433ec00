// A pointer that becomes empty when its object is destroyed.
//
//   Ref<Text> _digit;                 // a member; no need to clear it
//   if (_digit) _digit->SetText("5");
//
// Dereferencing an empty Ref throws std::logic_error. The object's class must derive from Tracked, as nodes,
// components and pictures do. Use Ref only on the main thread.
#pragma once

#include <type_traits>
#include <utility>

namespace base {

class Tracked {
 public:
  // Counts the references to the object, plus one for the object itself. The block is deleted when the object
  // and all references to it are gone.
  struct ControlBlock {
    int references = 0;
    bool isAlive = true;
  };

  Tracked() = default;
  Tracked(const Tracked&) {}
  Tracked& operator=(const Tracked&) { return *this; }

  ControlBlock* GetControlBlock() const {
    if (!_block) _block = new ControlBlock{1, true};
    return _block;
  }

 protected:
  ~Tracked() {
    ClearReferences();
    if (_block && --_block->references == 0) delete _block;
  }
  // Makes all references to this object null, even if the object itself is destroyed a little later.
  void ClearReferences() { GetControlBlock()->isAlive = false; }

 private:
  mutable ControlBlock* _block = nullptr;
};

[[noreturn]] void ThrowEmptyRef(const char* function);

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : _object(object), _block(object ? AddReference(ControlBlockOf(object)) : nullptr) {}
  Ref(T& object) : Ref(&object) {}
  Ref(const Ref& other) : _object(other._object), _block(AddReference(other._block)) {}
  Ref(Ref&& other) noexcept
      : _object(std::exchange(other._object, nullptr)), _block(std::exchange(other._block, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(_object, other._object);
    std::swap(_block, other._block);
    return *this;
  }
  ~Ref() {
    if (_block && --_block->references == 0) delete _block;
  }

  T* Get() const { return _block && _block->isAlive ? _object : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!_block || !_block->isAlive) ThrowEmptyRef(__PRETTY_FUNCTION__);
    return *_object;
  }
  explicit operator bool() const { return Get() != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  static Tracked::ControlBlock* AddReference(Tracked::ControlBlock* block) {
    if (block) ++block->references;
    return block;
  }
  // Also accepts an interface that doesn't derive from Tracked, as long as the implementing class does.
  static Tracked::ControlBlock* ControlBlockOf(T* object) {
    if constexpr (std::is_base_of_v<Tracked, T>)
      return object->GetControlBlock();
    else
      return dynamic_cast<const Tracked&>(*object).GetControlBlock();
  }

  T* _object = nullptr;
  Tracked::ControlBlock* _block = nullptr;
};

}  // namespace base
