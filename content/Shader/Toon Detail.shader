Toon Shader/Toon Detail
