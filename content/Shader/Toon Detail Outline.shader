Toon Shader/Outlined
