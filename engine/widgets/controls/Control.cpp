#include "engine/widgets/controls/Control.h"

namespace engine {

DESCRIBE(Control)

} // namespace engine
