/*
 * Checks how events reach their handlers and how boxed values are read back. Each Window adds its
 * letter to a shared string when it is called, so the string shows which handlers ran and in what
 * order.
 */
#include "core/services/event_system.h"
#include "core/services/handlers_may_fail.h"
#include "core/simulation/constants.h"
#include "tests/expect_error.h"

namespace {
struct Window {
  std::string& calls;
  char name;
  Window* other = nullptr;

  void Show(const EventData& event) {
    calls += name;
    if (event.data.Is<int>()) calls += std::to_string(event.data.Get<uint32_t>());
    // Takes the other window out while the event is being told. On later calls there is nothing
    // left to remove, and that must do no harm.
    if (other) EventSystem::RemoveEvent("Test", {other, &Window::Show});
  }
  void Fail(const EventData&) { throw RuleFault("broken window"); }
};
}  // namespace

TEST(EventSystem, ADispatchKeepsTheHandlersItBeganWith) {
  std::string calls;
  Window a{calls, 'a'}, b{calls, 'b'};
  a.other = &b;
  EventSystem::AddEvent("Test", {&a, &Window::Show});
  EventSystem::AddEvent("Test", {&a, &Window::Show});
  EventSystem::AddEvent("Test", {&b, &Window::Show});
  EventSystem::DispatchEvent("Test", 5);
  // a is called twice because it was added twice, and b still gets the 5 although a's first call
  // has removed it.
  EXPECT_EQ(calls, "a5a5b5");
  EventSystem::RemoveEvent("Test", {&a, &Window::Show});
  EventSystem::DispatchEvent("Test");
  EXPECT_EQ(calls, "a5a5b5a");
  EventSystem::RemoveEvent("Test", {&a, &Window::Show});
  EventSystem::DispatchEvent("Test");
  EXPECT_EQ(calls, "a5a5b5a");
}

TEST(EventSystem, AnErrorGoesToTheCallerButNeverIntoARule) {
  ExpectError("broken window");
  std::string calls;
  Window broken{calls, 'x'}, later{calls, 'y'};
  EventSystem::AddEvent("Broken", {&broken, &Window::Fail});
  EventSystem::AddEvent("Broken", {&later, &Window::Show});
  EXPECT_THROW(EventSystem::DispatchEvent("Broken"), RuleFault);
  EXPECT_EQ(calls, "");
  // While this object lives, a failing handler is passed over and the next one runs. Without it
  // the error left the dispatch before y was called.
  HandlersMayFail duringRule;
  EXPECT_NO_THROW(EventSystem::DispatchEvent("Broken"));
  EXPECT_EQ(calls, "y");
  // The handlers point at windows that end with this test.
  EventSystem::listeners.clear();
}

TEST(Value, BoxesWhatWindowsAreOpenedWith) {
  // An enum and an unsigned number can both be read as int, but a string can't, and index 4 is
  // past the four entries.
  Value values = Values{"210047", ShowMsgColorType::Gold, 1.5f, Values{1u}};
  EXPECT_EQ(values[0].Get<std::string>(), "210047");
  EXPECT_EQ(values[1].Get<int>(), 2);
  EXPECT_EQ(values[2].Get<float>(), 1.5f);
  EXPECT_EQ(values[3][0].Get<int>(), 1);
  EXPECT_THROW(values[0].Get<int>(), RuleFault);
  EXPECT_THROW(values[4], RuleFault);
}
