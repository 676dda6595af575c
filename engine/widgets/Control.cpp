#include "engine/widgets/Control.h"

namespace engine {

DESCRIBE(Control)

} // namespace engine
