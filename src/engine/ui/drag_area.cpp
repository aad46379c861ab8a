/*
 * Makes DragArea known as a component under the name "drag".
 */
#include "engine/ui/drag_area.h"

COMPONENT(DragArea, "drag");
