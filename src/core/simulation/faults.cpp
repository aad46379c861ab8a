/*
 * Words the faults of rules and throws them as RuleFault, or writes a caught one to the log.
 */
#include "core/simulation/faults.h"

#include "engine/log.h"

std::string TypeName(const std::type_info& type) { return TypeName(type.name()); }

void ThrowMissingTarget(const std::type_info& type) { throw RuleFault("no " + TypeName(type)); }

// Last() of an empty list ends here too: 0 - 1 wraps round, so the index shown is huge.
void ThrowMissingIndex(const std::type_info& type, size_t index, size_t count) {
  throw RuleFault("no entry " + std::to_string(index) + " in a list of " + std::to_string(count) + " " +
                  TypeName(type));
}

void ThrowMissingKey(const std::type_info& type, const std::string& key) {
  throw RuleFault("no " + TypeName(type) + " with key " + key);
}

void LogFault(const std::string& where, const char* what) { LogErrorOnce(where + ": " + what); }
