Toon Shader/Flashing No Shadow
