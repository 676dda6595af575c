UI/Picture (Gray)
