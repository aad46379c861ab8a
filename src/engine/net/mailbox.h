// What receiving threads hand to the main thread, in the order of its arrival.
#pragma once
#include <mutex>
#include <vector>

template <class Letter>
class Mailbox {
 public:
  void Put(Letter letter) {
    std::lock_guard guard(lock);
    letters.push_back(std::move(letter));
  }

  // For what comes from outside. False when the box is full: a flood is dropped, not kept.
  bool Offer(Letter letter, size_t size) {
    constexpr size_t mostBytes = 16 << 20;
    std::lock_guard guard(lock);
    if (bytes > mostBytes) return false;
    bytes += size + sizeof letter;
    letters.push_back(std::move(letter));
    return true;
  }

  // In place of what the batch held; its memory is used again.
  void TakeAll(std::vector<Letter>& batch) {
    batch.clear();
    std::lock_guard guard(lock);
    batch.swap(letters);
    bytes = 0;
  }

 private:
  std::mutex lock;
  std::vector<Letter> letters;
  size_t bytes = 0;
};
