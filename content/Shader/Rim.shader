Custom/Rim
