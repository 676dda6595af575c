Unlit/Cutout With Color No Shadow
