Unlit/Cutout With Color
