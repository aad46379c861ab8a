// A save may come from a version of the game that knows more. What this one doesn't know rests: it is out of play, and
// stands where it was in every file that this one writes.
#pragma once
#include "data/player/profile_lists.h"
#include "data/tables/tables.h"

template <class List, class Test>
void RemoveWhere(List* list, Test test) {
  list->erase(std::remove_if(list->begin(), list->end(), test), list->end());
}

template <class List, class IdOf = std::identity>
void KeepFirst(List* list, IdOf idOf = {}) {
  std::set<uint32_t> seen;
  RemoveWhere(list, [&](const auto& entry) { return !seen.insert(std::invoke(idOf, entry)).second; });
}

template <class List, class IsKnown>
void LetOthersRest(List* inPlay, List* resting, IsKnown isKnown) {
  RemoveWhere(inPlay, [&](const auto& entry) {
    if (isKnown(entry)) return false;
    resting->Add(std::decay_t<decltype(entry)>(entry));
    return true;
  });
}

template <class CFG>
bool HasRow(uint32_t id) {
  return CFG::items.ContainsKey(id);
}
inline bool HasItem(const GameOldProto::ItemInfo& stack) { return HasRow<ItemCFG>(stack.itemid()); }
inline bool IsAccessory(uint32_t id) { return AccessoryCFG::items.ContainsKey(TableKey(id, 0)); }
inline bool IsElement(uint32_t element) { return element >= 1 && element <= 6; }
