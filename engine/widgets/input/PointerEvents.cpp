#include "engine/widgets/input/PointerEvents.h"

namespace engine {

DESCRIBE(PointerEvents, onHoverOver, onHoverOut, onSelect, onDeselect, onPress, onRelease, onClick, onDoubleClick,
         onDragOver, onDragOut, ("private"), onDragStart, onDrag, onDragEnd, onDrop)

} // namespace engine
