/*
 * Shows childCount entries with no more cells than fill the viewport and one line beyond it.
 * ReBuild measures the viewport, sets margins and start, has SetChildCount create cells and size
 * the content, and lets UpdateRectItem hand the cells to entries. After that, scrolling calls
 * OnValueChanged, which hands them out anew only when the first line has changed. Init must have
 * found a ScrollRect, or SetChildCount and ReBuild do nothing. With renderCountPerFrame above 0,
 * the cells that a rebuild keeps are filled from a queue in Update.
 */
#include "ui/widgets/scroll_list.h"

#include "engine/time.h"

COMPONENT(ScrollList);

namespace {
// Cells without an entry stand where nobody looks.
constexpr float farOutside = std::numeric_limits<float>::max();
const Vec3 hiddenPlace{farOutside, farOutside, 0};
}  // namespace

void RenderItemQueue::Enqueue(const RenderItem& item) {
  // An entry that already waits loses its old turn and goes to the end with the newer item.
  RemoveIndex(item.index);
  items.push_back(item);
}

RenderItem RenderItemQueue::Dequeue() {
  if (items.empty()) return {};
  RenderItem first = items.front();
  items.pop_front();
  return first;
}

bool RenderItemQueue::RemoveIndex(int index) {
  auto found = std::find_if(items.begin(), items.end(), [&](const RenderItem& item) { return item.index == index; });
  if (found == items.end()) return false;
  items.erase(found);
  return true;
}

bool RenderItemQueue::Contains(int index) const {
  return std::any_of(items.begin(), items.end(), [&](const RenderItem& item) { return item.index == index; });
}

void ScrollList::Init() {
  if (IsInit) return;
  IsInit = true;
  scrollRect = node->Get<ScrollRect>();
  if (!scrollRect) return;
  content = scrollRect->content;
  viewPort = scrollRect->Viewport()->Size();
  // The content hangs from the viewport's upper left corner, and so do the cells from the content's.
  content->anchorMin = content->anchorMax = content->pivot = {0, 1};
  Rect view = scrollRect->Viewport()->LocalRect();
  content->position = {view.x, view.y + view.height, 0};
}

int ScrollList::LinesInView() const {
  Vec2 view = scrollRect->Viewport()->Size();
  // A line that fits only in part counts as well: a view of 500 with a pitch of 120 gives 5.
  return int(std::ceil((IsVertical() ? view.y : view.x) / LinePitch()));
}

Vec3 ScrollList::PlaceOf(int entry) const {
  int line = entry / MaxPerLine, slot = entry % MaxPerLine;
  int right = IsVertical() ? slot : line, down = IsVertical() ? line : slot;
  // From the cell's upper left corner to its pivot.
  Vec2 pivot = Child->pivot;
  return {startPos.x + float(right) * (itemSize.x + columuSpace) + pivot.x * itemSize.x,
          startPos.y - float(down) * (itemSize.y + rowSpace) - (1 - pivot.y) * itemSize.y, 0};
}

void ScrollList::AddCell() {
  int number = int(items.size());
  // Nodes from an earlier build are still children of the content and are used again before the
  // template is copied.
  Node* cell = content->Child(number);
  if (!cell) {
    cell = Prefab::Copy(Child, content);
    cell->scale = childLoaclScale;
  }
  cell->name = std::to_string(number);
  cell->position = hiddenPlace;
  // A cell starts out with the entry of its own number, so UpdateRectItem takes it for a kept one
  // and fills it only when forced, as ReBuild does.
  items.push_back({cell, number});
}

void ScrollList::SetChildCount(int count) {
  childCount = std::max(count, 0);
  if (!scrollRect || !content || !Child) return;
  // One line more than fits, since halfway through a scroll step a part of a line shows at both
  // ends.
  totalCount = LinesInView() + 1;
  while (int(items.size()) < childCount && int(items.size()) < totalCount * MaxPerLine) AddCell();
  SizeContent();
}

void ScrollList::SizeContent() {
  // Rounded up, so that 7 entries at 3 per line take 3 lines.
  int lines = (childCount + MaxPerLine - 1) / MaxPerLine;
  float length = float(lines) * LinePitch();
  Rect view = scrollRect->Viewport()->LocalRect();
  if (IsVertical()) {
    // The length counts a gap after each line; the one after the last is taken off again.
    float height = std::max(0.f, startOffset.y + contenOffset.y + marginTop + length - rowSpace);
    content->SetSize({viewPort.x, height});
    // A list that has become shorter ends at the viewport's end, and starts at its start when it fits.
    float last = view.y + view.height + std::max(0.f, height - viewPort.y);
    if (content->position.y > last) content->position.y = last;
  } else {
    float width = std::max(0.f, startOffset.x + contenOffset.x + marginLeft + length - columuSpace);
    content->SetSize({width, viewPort.y});
    float last = view.x + std::min(0.f, viewPort.x - width);
    if (content->position.x < last) content->position.x = last;
  }
}

void ScrollList::SetMargins() {
  // An alignment of 5 gives column 2 and row 1: at the right, halfway down.
  int column = childAlign % 3, row = childAlign / 3;
  marginTop = row == 0 ? 0 : row == 1 ? 0.5f * (viewPort.y - itemSize.y) : viewPort.y - itemSize.y;
  float rowWidth = itemSize.x * float(childCount) + columuSpace * float(childCount - 1);
  // Takes the entries as a single row. Two cells of 100 with a gap of 20 are 220 wide, so a view
  // of 500 leaves 140 before them when centred.
  marginLeft = column == 0 || childCount >= totalCount ? 0 : (viewPort.x - rowWidth) * (column == 1 ? 0.5f : 1);
}

void ScrollList::SetStart() {
  float slots = float(MaxPerLine);
  // Down is negative in the content, hence the minus for the top margin here and for the vertical
  // alignment below.
  startPos = {marginLeft, -marginTop};
  if (IsVertical()) {
    float rest = viewPort.x - itemSize.x * slots - columuSpace * (slots - 1);
    if (horizontalAlign == HorizontalAlign::Middle) startPos.x = 0.5f * rest;
    if (horizontalAlign == HorizontalAlign::Right) startPos.x = rest;
  } else {
    float rest = viewPort.y - itemSize.y * slots - rowSpace * (slots - 1);
    if (verticalAlign == VerticalAlign::Middle) startPos.y = -0.5f * rest;
    if (verticalAlign == VerticalAlign::Bottom) startPos.y = -rest;
  }
  startPos += startOffset;
}

void ScrollList::ReBuild(bool backTop) {
  if (!scrollRect || !content || !Child) return;
  viewPort = scrollRect->Viewport()->Size();
  scrollRect->StopMovement();
  // Only the bookkeeping is dropped. The nodes stay and are moved out of sight, so those that a
  // shorter list no longer needs don't show.
  items.clear();
  renderItemQueue.Clear();
  for (Node* cell : content->Children()) cell->position = hiddenPlace;
  // SetMargins compares with totalCount, and SetStart and SizeContent read the margins, so this
  // order has to stay.
  totalCount = LinesInView() + 1;
  SetMargins();
  SetStart();
  SetChildCount(childCount);
  Rect view = scrollRect->Viewport()->LocalRect();
  if (backTop) content->position = {view.x, view.y + view.height, 0};
  // Comes after the content has been placed and shortened, because GetCurLineIndex reads its
  // position.
  UpdateRectItem(backTop ? defaultStartIndex : GetCurLineIndex(), true);
  scrollRect->onMove = [this](Vec2) { OnValueChanged(); };
  (IsVertical() ? scrollRect->vertical : scrollRect->horizontal) = childCount >= totalCount;
}

int ScrollList::GetCurLineIndex() const {
  constexpr float slack = 0.1f;
  Rect view = scrollRect->Viewport()->LocalRect();
  float way = IsVertical() ? content->position.y - view.y - view.height : view.x - content->position.x;
  if (way <= -slack) way = -slack - (IsVertical() ? marginTop : marginLeft);
  return int(std::floor(std::abs(way) / LinePitch()));
}

void ScrollList::OnValueChanged() {
  int line = GetCurLineIndex();
  if (line != scrollLineIndex) UpdateRectItem(line, false);
}

void ScrollList::Fill(Cell& cell) {
  if (onItemRender) onItemRender(cell.entry, cell.node);
}

void ScrollList::UpdateRectItem(int line, bool force) {
  if (line < defaultStartIndex) return;
  int start = line * MaxPerLine, end = std::min(MaxPerLine * (line + totalCount), childCount);
  // Both collections point into items, so nothing may be added to it before the loops are done.
  std::map<int, Cell*> shown;
  std::deque<Cell*> unused;
  for (Cell& cell : items) {
    if (cell.entry >= start && cell.entry < end) {
      shown[cell.entry] = &cell;
      continue;
    }
    unused.push_back(&cell);
    cell.node->position = hiddenPlace;
  }
  for (int entry = start; entry < end; entry++) {
    bool isKept = shown.contains(entry);
    if (!isKept && unused.empty()) break;
    Cell& cell = isKept ? *shown[entry] : *unused.front();
    cell.node->position = PlaceOf(entry);
    if (!isKept) {
      unused.pop_front();
      cell.entry = entry;
      // The cell is filled right away, even when rebuilds are spread over frames, so a turn still
      // waiting for this entry would only repeat the work.
      renderItemQueue.RemoveIndex(entry);
      Fill(cell);
    } else if (force) {
      if (renderCountPerFrame > 0) renderItemQueue.Enqueue({true, entry, cell.node});
      else Fill(cell);
    }
  }
  scrollLineIndex = line;
}

void ScrollList::Update() {
  for (int i = 0; i < renderCountPerFrame && renderItemQueue.Count() > 0 && onItemRender; i++) {
    RenderItem item = renderItemQueue.Dequeue();
    // Scrolling may have given the cell to another entry meanwhile.
    for (Cell& cell : items)
      if (cell.node == item.transform.Get() && cell.entry == item.index) Fill(cell);
  }
}

void ScrollList::LateUpdate() {
  if (IsSnap && scrollRect && snapCenterTran && !items.empty()) Snap();
}

int ScrollList::NearestLine() const {
  Vec3 center = snapCenterTran->WorldPosition();
  float nearest = farOutside;
  int line = 0;
  for (const Cell& cell : items) {
    Vec3 place = cell.node->WorldPosition();
    float distance = IsVertical() ? std::abs(center.y - place.y) : std::abs(center.x - place.x);
    // On a tie the later cell wins.
    if (distance <= nearest) nearest = distance, line = cell.entry / MaxPerLine;
  }
  return line;
}

// At rest, the line nearest to the mark glides to the list's start.
void ScrollList::Snap() {
  if (std::abs(scrollRect->velocity.x) >= snapInterval || std::abs(scrollRect->velocity.y) >= snapInterval) return;
  Rect view = scrollRect->Viewport()->LocalRect();
  int pitch = int(LinePitch());
  float seen = float(pitch * LinesInView()) - (IsVertical() ? rowSpace : columuSpace);
  float room = IsVertical() ? view.height : view.width;
  int target = NearestLine() * pitch - (seen > 0 && seen < room ? int(room - seen) : 0);
  // The share of the remaining way that is covered in this frame; the limit of 1 keeps a long
  // frame from overshooting.
  float rate = std::clamp(Time::delta * snapSpeed, 0.f, 1.f);
  float& position = IsVertical() ? content->position.y : content->position.x;
  float start = IsVertical() ? view.y + view.height : view.x, direction = IsVertical() ? 1 : -1;
  // Counted forward in both arrangements: the content moves up in a vertical list and to the left
  // in a horizontal one.
  float way = (position - start) * direction;
  float next = way + (float(target) - way) * rate;
  if (std::abs(next) >= 0.1f) position = start + next * direction;
}
