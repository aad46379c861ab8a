/*
 * Two streams of messages come in as events, heard between OnShown and OnHidden. A ShowMsg event
 * leads to OnShowMsg, which restarts an equal notice that still stands, pops a new one, or lets it
 * wait in msgStrList. Update removes what has run out and releases the waiting ones at intervals,
 * and LateUpdate stacks those that stand. A ShowMoneyMsg event leads to ShowMsg, which queues
 * coloured text in msgLists, and ShowMsg_ turns one entry at a time into a label that moves, fades
 * and ends by itself.
 */
#include "ui/widgets/notice_msg.h"

#include "core/services/event_type.h"
#include "data/tables/language_manager.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "engine/text/rich_text.h"
#include "engine/time.h"
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"
#include "ui/world/camera_util.h"

COMPONENT(NoticeMsg);

namespace {
constexpr double secondsBetweenNotices = 0.3, secondsBetweenGains = 0.07;
constexpr size_t mostNotices = 4;  // at once: more would cover the fight
constexpr float gainSize = 20;     // so small that a whole treasure can be picked up in the middle of a fight

std::string Colored(const Notice& notice) {
  const std::string& text = notice.text;
  switch (notice.color) {
    case ShowMsgColorType::Normal:
      return Tinted("#FFEAB8FF", text);
    case ShowMsgColorType::Gold:
      return Tinted("#FFD452FF", text);
    case ShowMsgColorType::ElementEnergy:
      return Tinted("#0095FFFF", text);
  }
  return "";
}

// Calm reading takes a moment to notice it, and then a second for 15 letters or 7 signs of the far east.
double SecondsOf(const Notice& notice) {
  constexpr char32_t farEast = 0x2E80;  // the first of them
  double reading = 0.5;
  for (char32_t sign : ReadRichText(notice.text).characters) reading += 1.0 / (sign < farEast ? 15 : 7);
  // The notice's own seconds are a lower bound: 30 Latin letters need 0.5 + 30 / 15 = 2.5 seconds,
  // so 2 becomes 2.5 and 4 stays 4.
  return std::max<double>(notice.seconds, reading);
}
}  // namespace

void NoticeMsg::Show(const std::string& text, ShowMsgColorType color) {
  EventSystem::DispatchEvent(EventType::ShowMsg, Notice{text, color});
}

void NoticeMsg::OnShown() {
  EventSystem::AddEvent(EventType::ShowMsg, {this, &NoticeMsg::OnShowMsg});
  EventSystem::AddEvent(EventType::ShowMoneyMsg, {this, &NoticeMsg::ShowMsg});
}

void NoticeMsg::OnHidden() {
  EventSystem::RemoveEvent(EventType::ShowMsg, {this, &NoticeMsg::OnShowMsg});
  EventSystem::RemoveEvent(EventType::ShowMoneyMsg, {this, &NoticeMsg::ShowMsg});
}

// One that still stands is not said twice: it starts anew in its place.
void NoticeMsg::OnShowMsg(const EventData& data) {
  Notice notice = data.data.Get<Notice>();
  auto isSame = [&](const auto& other) { return other.text == notice.text; };
  // Standing keeps the text without its colour tag, so the same words in another colour count as
  // the same notice.
  if (auto same = std::ranges::find_if(notices, isSame); same != notices.end()) {
    same->until = Time::now + SecondsOf(notice);
    Tween::Value(same->node, 1.1f, 1, 0.2f, [said = same->node](float size) { said->scale = {size, size, 1}; });
  } else if (Time::now - lastTime > secondsBetweenNotices) {
    PopMsg(notice);
  } else if (std::ranges::none_of(msgStrList, isSame)) {
    msgStrList.push_back(notice);
  }
}

Node* NoticeMsg::CopyLabel(const std::string& text, Node* parent) {
  Node* label = Prefab::Copy(MsgTxt, parent);
  label->Get<Text>()->text = text;
  return label;
}

void NoticeMsg::PopMsg(const Notice& message) {
  // The oldest is only marked as over; the next Update destroys its node and erases it, so five
  // may stand until then.
  if (notices.size() == mostNotices) notices.front().until = 0;
  lastTime = Time::now;
  Node* notice = Prefab::Copy(noticeBg, node);
  // The strip is cut to the laid out text plus 48 in width and 10 in height: a text of 200 by 30
  // gets a strip of 248 by 40.
  notice->SetSize(CopyLabel(Colored(message), notice)->Get<Text>()->Layout().size + Vec2{48, 10});
  Tween::Value(notice, 0, 50, 0.8f, [notice](float up) { notice->position = {0, std::round(up), 0}; });
  notices.push_back({notice, message.text, Time::now + SecondsOf(message)});
}

// Whoever is being caught up by the next notice is pushed on. At the upper edge all of them make room.
void NoticeMsg::LateUpdate() {
  if (notices.empty()) return;
  // From the newest pair to the oldest, so that one push carries on upwards. With strips 40 high,
  // a newer one at 10 lifts an older one from 30 to 50, and that one then pushes the next.
  for (size_t i = notices.size(); i-- > 1;) {
    Node &older = *notices[i - 1].node, &newer = *notices[i].node;
    older.position.y = std::max(older.position.y, newer.position.y + std::round((older.Size().y + newer.Size().y) / 2));
  }
  const Node& highest = *notices.front().node;
  // The parent's upper edge as seen from this node. With a parent 1000 high and the node at 200 it
  // is 300; a strip 40 high at 290 reaches 310, so all go down by 10.
  float edge = std::round(node->Parent()->Size().y / 2) - node->position.y;
  float beyond = std::max(0.f, highest.position.y + std::round(highest.Size().y / 2) - edge);
  for (const Standing& notice : notices) notice.node->position.y -= beyond;
}

void NoticeMsg::ShowMsg(const EventData& data) {
  msgLists.push_back(Colored(data.data.Get<Notice>()));
  ShowMsg_();
}

void NoticeMsg::ShowMsg_() {
  // Called on arrival and in Update: the first gain appears without waiting for a frame, and those
  // that come too fast follow 0.07 seconds apart.
  if (Time::now <= showTime || msgLists.empty()) return;
  showTime = Time::now + secondsBetweenGains;
  Node* label = CopyLabel(msgLists.front(), UIRoot::Instance->scene);
  msgLists.pop_front();
  label->Get<Text>()->look.size = gainSize;
  label->SetWorldPosition(node->WorldPosition() - Vec3{0, 30, 0});

  // It stays over its place in the world while the camera moves on.
  Vec3 start = CameraUtil::ScreenToWorldPoint(label->WorldPosition());
  Vec3 way{RandomFloat(-0.1f, 0.1f), RandomFloat(0.18f, 0.22f), 0};
  Tween::Value(label, 0, 1, 0.4f, [label, start, way](float share) {
    label->SetWorldPosition(CameraUtil::WorldToScreenPoint(start + way * share));
  });
  // The value stands still at 1; this tween runs only to work out the screen position anew while
  // the label rests at the end of its way.
  Tween::Value(label, 1, 1, 0.2f, [label, start, way](float) {
    label->SetWorldPosition(CameraUtil::WorldToScreenPoint(start + way));
  }).Delay(0.4f);
  Tween::ScaleBy(label, {0.4f, 0.4f}, 0.1f).Loops(2);
  Tween::Value(label, 1, 0, 0.2f, [text = label->Get<Text>()](float alpha) {
    text->color = {1, 1, 1, alpha};
  }).Delay(0.6f);
  // The rise takes 0.4 seconds, the rest 0.2 and the fading 0.2, so the label goes just when it
  // has become invisible.
  label->DestroyAfter(0.8f);
}

void NoticeMsg::Update() {
  std::erase_if(notices, [](const Standing& notice) {
    bool isOver = notice.until <= Time::now;
    // The entry holds only a handle, so the node has to be destroyed before the entry is erased.
    if (isOver) notice.node->Destroy();
    return isOver;
  });
  if (!msgStrList.empty() && Time::now - lastTime > secondsBetweenNotices) {
    Notice notice = msgStrList.front();
    msgStrList.pop_front();
    PopMsg(notice);
  }
  ShowMsg_();
}
