Custom/Mobile/Transparent/Diffuse
