// The account that this device plays under, and the copy of the profile in the cloud. Our cloud is a folder that the
// player keeps in step between his machines; the rights to that folder decide who may use a copy.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "proto/game.pb.h"

struct RemoteData {
  static constexpr const char* devicePrefix = "Account_1_";
  static inline std::string AccountId;  // names the save files; set before they are loaded
  static int AccountType();             // 0 switches the cloud copy off
  static std::string DeviceName();

  // The signed-in account: none, and a line in the log, unless the settings name an account and a folder.
  static std::optional<std::string> SignIn();

  // Asks first when the copy there isn't the one that this machine last saved or loaded.
  static void SaveLocalToRemote(const std::string& accountId);
  // `complete` gets the copy, or none when there is none. Any other failure only shows its notice, so that nobody takes
  // a copy that can't be read now for a missing one. One from a newer game counts as such, and nothing is heard of one
  // that comes after the waiting sign has gone.
  static void LoadDataFromRemote(const std::string& accountId,
                                 std::function<void(const GameOldProto::UserData*)> complete);
  // When the copy was saved, and what it and this machine hold.
  static std::string Compare(const GameOldProto::UserData& copy);
  static void DeleteAccount(const std::string& accountId, std::function<void()> callBack);
};
