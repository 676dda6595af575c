#pragma once
// For the engine's sources only. Keep to what OpenGL ES 3.0 has too.
#define GL_GLEXT_PROTOTYPES
#include <GL/glcorearb.h>
