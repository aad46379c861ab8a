// Finding things in the lists of saved messages.
#pragma once
#include "proto/game.pb.h"

template <class Value>
bool Contains(const google::protobuf::RepeatedField<Value>& list, uint32_t value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

// Takes out the first one, if there is one.
template <class Value>
bool Remove(google::protobuf::RepeatedField<Value>* list, uint32_t value) {
  auto found = std::find(list->begin(), list->end(), value);
  if (found == list->end()) return false;
  list->erase(found);
  return true;
}

// The first record with this value in a field, or null: Find(profile.mutable_iteminfos(), &ItemInfo::itemid, 8)
template <class Record>
Record* Find(google::protobuf::RepeatedPtrField<Record>* records, uint32_t (Record::*field)() const, uint32_t value) {
  for (Record& record : *records)
    if ((record.*field)() == value) return &record;
  return nullptr;
}
template <class Record>
const Record* Find(const google::protobuf::RepeatedPtrField<Record>& records, uint32_t (Record::*field)() const,
                   uint32_t value) {
  return Find(const_cast<google::protobuf::RepeatedPtrField<Record>*>(&records), field, value);
}

// The place of an equal record, or -1. Weapons have no number: they are told apart by all they hold.
template <class Record>
int IndexOf(const google::protobuf::RepeatedPtrField<Record>& records, const Record& wanted) {
  std::string bytes = wanted.SerializeAsString();
  for (int i = 0; i < records.size(); i++)
    if (records[i].SerializeAsString() == bytes) return i;
  return -1;
}

// A stack of its own.
inline void AddItem(google::protobuf::RepeatedPtrField<GameOldProto::ItemInfo>* items, uint32_t itemId,
                    uint32_t count) {
  GameOldProto::ItemInfo* item = items->Add();
  item->set_itemid(itemId);
  item->set_itemnum(count);
}
