// What receiving threads hand to the main thread, in the order of its arrival.
#pragma once
#include <chrono>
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

  // Once the batch is empty; its memory is used again.
  void TakeAll(std::vector<Letter>& batch) {
    if (!batch.empty()) return;
    std::lock_guard guard(lock);
    batch.swap(letters);
    bytes = 0;
  }

 private:
  std::mutex lock;
  std::vector<Letter> letters;
  size_t bytes = 0;
};

// For one picture: a flood may not hold up the game.
class Patience {
 public:
  bool IsOver() const { return std::chrono::steady_clock::now() > end; }

 private:
  std::chrono::steady_clock::time_point end = std::chrono::steady_clock::now() + std::chrono::milliseconds(50);
};

// What is left when the patience is over stays in the batch for the next picture.
template <class Letter, class Handle>
void HandleBatch(std::vector<Letter>& batch, Handle handle) {
  auto next = batch.begin();
  for (Patience patience; next != batch.end() && !patience.IsOver(); ++next) handle(*next);
  batch.erase(batch.begin(), next);
}
