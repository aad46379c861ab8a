// What works on any sequence.
#pragma once

struct Extension {
  template <class Sequence, class Action>
  static void Foreach(Sequence&& source, Action action) {
    for (auto&& element : source) action(element);
  }
};
