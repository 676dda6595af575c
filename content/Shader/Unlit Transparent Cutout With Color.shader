Toon Shader/Flashing
