// Reading JSON from outside, where anything may be missing or of another kind than it should be.
#pragma once
#include <nlohmann/json.hpp>

using Json = nlohmann::json;

// The object that a text holds. None for anything else.
inline std::optional<Json> ParseObject(const std::string& text) {
  Json parsed = Json::parse(text, nullptr, false);  // no filter: with one, a long list takes the square of its length
  return parsed.is_object() ? std::optional(std::move(parsed)) : std::nullopt;
}

// Leaves the value alone unless the field is there and of its kind. Numbers are held within the value's range.
template <class T>
void ReadField(const Json& record, const char* key, T& value) {
  auto field = record.find(key);
  if (field == record.end()) return;
  if constexpr (std::is_same_v<T, std::string>) {
    if (field->is_string()) value = *field;
  } else if constexpr (std::is_same_v<T, bool>) {
    if (field->is_boolean()) value = *field;
  } else if (field->is_number()) {
    value = T(std::clamp<double>(*field, std::numeric_limits<T>::lowest(), std::numeric_limits<T>::max()));
  }
}

inline std::string JsonText(const nlohmann::ordered_json& record) {
  return record.dump(-1, ' ', false, Json::error_handler_t::replace);
}
